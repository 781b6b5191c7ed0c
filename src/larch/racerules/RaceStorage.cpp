#include "larch/racerules/RaceStorage.h"

#include "larch/player/Deal.h"
#include "larch/player/Pending.h"
#include "larch/player/PlayerWorld.h"
#include "larch/racerules/RaceLevel.h"

namespace larch {

constexpr int kPlayed = 10;
constexpr Literal kPurchasing = "buy-boosters", kPaying = "pay-for-race";

void RaceStorage::PostInit() {
  Keep(fScores->OnSync.add([this] { OnChanged.dispatch(); }));
  Keep(fHasPlayedTutorial->OnSync.add([] {  // the building offers more then
    if (const Ref<UniverseObject> track = PlayerWorld::Instance()->RaceTrack()) track->Invalidate();
  }));
}

// ---- Levels

static int KeyOfReal(int mapId, int levelId) {
  if (mapId == RaceLevel::TUTORIAL) throw std::invalid_argument("MapId cannot be -1");
  return RaceStorage::GetKey(mapId, levelId);
}
int RaceStorage::GetLevelScore(int mapId, int levelId) const {
  return fCounts.Get(KeyOfReal(mapId, levelId));
}
void RaceStorage::AddToLevelScore(int mapId, int levelId, int score, const anvil::Change& change) {
  fCounts.Add(KeyOfReal(mapId, levelId), score, change);
}
int RaceStorage::GetLastUnlockedLevel(int mapId) const {
  int last = 0;
  for (const Ref<RaceLevel>& level : RaceLevelHelper::GetMap(mapId)) {
    if (level->IsLocked()) break;
    last = level->Level();
  }
  return last;
}

// ---- Boosters

void RaceStorage::PurchaseBooster(int boosterId, int amount, const Done& callback) {
  const Ref<Booster> booster = Booster::Get(boosterId);
  const std::optional<CResourceItem> cost = booster ? booster->GetCost(amount) : std::nullopt;
  if (!cost) throw std::invalid_argument("Nobody sells this");
  Purchase({boosterId}, amount, *cost, callback);
}
void RaceStorage::PurchaseBoosters(const Booster::Pack& pack, const Done& callback) {
  Purchase(pack.ids, Booster::MANY, pack.cost, callback);
}
void RaceStorage::Purchase(const std::vector<int>& ids, int amount, const CResourceItem& cost,
                           const Done& callback) {
  const Deed add = [this, ids, amount](const Ref<anvil::AnvilTransaction>& transaction) {
    for (const int id : ids) fCounts.Add(id, amount, {.transaction = transaction});
  };
  Strike({.Once = kPurchasing, .Amounts = {cost}, .Deeds = {add}}, callback);
}
bool RaceStorage::IsPurchasing() { return Pending::Is(kPurchasing); }

bool RaceStorage::UseBooster(int boosterId) {
  if (std::min(GetBoostersOwned(boosterId), fCounts.Expected(boosterId)) < 1) return false;
  fCounts.Add(boosterId, -1);
  return true;
}

// ---- The price of a race

void RaceStorage::Pay(const CResourceItem& price, const Done& callback) {
  const Deed note = [this, price](const Ref<anvil::AnvilTransaction>& deal) {
    fPaid.Add(price.ResourceId, -int(price.Amount), {.transaction = deal});
  };
  Strike({.Once = kPaying, .Amounts = {price}, .Deeds = {note}}, callback);
}
bool RaceStorage::IsPaying() { return Pending::Is(kPaying); }

void RaceStorage::BeginRace() {
  if (const int paid = fPaid.Expected(CResource::COINS)) fPaid.Add(CResource::COINS, -paid);
}
void RaceStorage::GiveBack() {
  const int paid = fPaid.Expected(CResource::COINS);
  if (paid <= 0) return;
  const Deed forget = [this, paid](const Ref<anvil::AnvilTransaction>& deal) {
    fPaid.Add(CResource::COINS, -paid, {.transaction = deal});
  };
  Strike({.Amounts = {{CResource::COINS, paid}}, .Deeds = {forget}});
}

// ---- The first race

bool RaceStorage::HasPlayedTutorial() const { return fHasPlayedTutorial->Value() == kPlayed; }
void RaceStorage::TutorialComplete(const anvil::Change& change) {
  fHasPlayedTutorial->SetValue(kPlayed, change);
}

}  // namespace larch
