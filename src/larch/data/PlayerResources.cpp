#include "larch/data/PlayerResources.h"

#include "anvil/AnvilTransaction.h"

#include "larch/data/CResource.h"
#include "larch/data/EAnvilObjects.h"

namespace larch {

namespace {

// Where each level begins. The last number only bounds the table.
constexpr int kLevels[] = {
    0,         0,         200,       500,       1400,      2900,      4900,      9900,      19900,
    34900,     59900,     94900,     144900,    244900,    394900,    694900,    1194900,   1944900,
    2944900,   4194900,   5694900,   7444900,   9444900,   11944900,  14944900,  18444900,  22444900,
    26944900,  31944900,  37444900,  43444900,  49944900,  56944900,  64444900,  72444900,  80944900,
    89944900,  99444900,  109444900, 119944900, 130944900, 142444900, 166944900, 179944900, 207444900,
    221944900, 237004900, 252444900, 268444900, 2016089205};
constexpr int kHighest = int(std::size(kLevels)), kMostExperience = kLevels[kHighest - 1];

constexpr int8_t kFarms[] = {0, 1, 1, 2, 2, 3, 3, 4, 4, 4,  5,  5,  5,  6,  6, 6,
                             7, 7, 7, 8, 8, 8, 9, 9, 9, 10, 10, 10, 11, 11, 12};
constexpr int8_t kHabitats[] = {0,  1,  2,  3,  4,  5,  6,  7,  7,  8,  9,  10, 11, 12, 13, 14,
                                15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30,
                                31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41, 42, 43, 45};
template <size_t N>
int AtLevel(const int8_t (&table)[N], int level) {
  return table[std::clamp(level, 0, int(N) - 1)];
}

struct Statics {
  Ref<PlayerResources> instance;
};

}  // namespace

int Levels::GetMaxFarmsForLevel(int level) { return AtLevel(kFarms, level); }
int Levels::GetMaxHabitatsForLevel(int level) { return AtLevel(kHabitats, level); }

const Ref<PlayerResources>& PlayerResources::Instance() { return Context::Of<Statics>().instance; }

void PlayerResources::Construct() {
  Context::Of<Statics>().instance = RefTo(this);
  for (const auto& [resourceId, objectId] : {std::pair(CResource::XP, EAnvilObjects::XP),
                                             {CResource::COINS, EAnvilObjects::COINS},
                                             {CResource::CASH, EAnvilObjects::CASH},
                                             {CResource::FOOD, EAnvilObjects::FOOD},
                                             {CResource::CRYSTAL, EAnvilObjects::CRYSTAL}})
    fBalances.push_back({resourceId, anvil::AnvilInt::GetInstance(objectId), {}});
  for (Balance& balance : fBalances)
    Keep(balance.value->OnSync.add(
        [this, &balance](auto&, const anvil::AnvilCommand& command) { HandleSync(balance, command); }));
}

void PlayerResources::Load(const Ref<anvil::AnvilTransaction>& transaction) {
  for (const Balance& balance : fBalances) transaction->Load(balance.value);
}

const PlayerResources::Balance* PlayerResources::Find(int resourceId) const {
  for (const Balance& balance : fBalances)
    if (balance.resourceId == resourceId) return &balance;
  return nullptr;
}
int PlayerResources::GetValue(int resourceId) const {
  const Balance* balance = Find(resourceId);
  return balance ? balance->value->Value() : 0;
}
int PlayerResources::Coins() const { return GetValue(CResource::COINS); }
int PlayerResources::Cash() const { return GetValue(CResource::CASH); }
int PlayerResources::Crystals() const { return GetValue(CResource::CRYSTAL); }
int PlayerResources::XP() const { return GetValue(CResource::XP); }
int PlayerResources::ServerFood() const { return GetValue(CResource::FOOD); }

// ---- Changes

ResourceItems PlayerResources::VerifyResources(const ResourceItems& items) const {
  ResourceItems missing;
  for (const CResourceItem& item : items)
    if (const std::optional<CResourceItem> lack = item.Verify()) missing.push_back(*lack);
  return missing;
}

Ref<anvil::AnvilCommand> PlayerResources::AdjustResource(const CResourceItem& item, anvil::Change change) {
  const Balance* balance = Find(item.ResourceId);
  if (!balance || (item.ResourceId == CResource::XP && IsOnLevelCap())) return nullptr;
  change.commit = item.Amount < 0;
  return balance->value->Add(item.Amount, change);
}

bool PlayerResources::AdjustFoodLocal(int amount) {
  if (Food() + amount < 0) return false;
  fFoodAdjustment += amount;
  OnResourceChanged.dispatch(CResource::FOOD, Food(), Food() - amount);
  return true;
}

void PlayerResources::HandleSync(Balance& balance, const anvil::AnvilCommand& command) {
  if (!IsInit() && std::all_of(fBalances.begin(), fBalances.end(),
                               [](const Balance& each) { return each.value->IsInit(); }))
    DispatchInit();
  const int now = balance.value->Value();
  int former = balance.reported.value_or(now);
  if (!command.Success) {
    Log::Warn("Failed to update resource, anvilId=" + std::to_string(balance.value->ObjectId()));
    former = now;
  }
  balance.reported = now;
  if (balance.resourceId == CResource::XP && now == 0) {
    balance.reported = 1;
    balance.value->SetValue(1, {.commit = true});
  }
  OnResourceChanged.dispatch(balance.resourceId, balance.value->Value(), former);
  if (balance.resourceId == CResource::XP) HandleExperience(former, balance.value->Value());
}

// A gem for each step up, however many levels it spans.
void PlayerResources::HandleExperience(int former, int now) {
  if (XPToLevel(now) <= XPToLevel(former)) return;
  AdjustResource({CResource::CASH, 1});
  OnLevelUp.dispatch();
}

// ---- Levels

bool PlayerResources::IsOnLevelCap() const { return XP() < 0 || XP() > kMostExperience; }
int PlayerResources::XPToLevel(int xp) {
  if (xp < 0 || xp > kMostExperience) return kHighest;
  return std::min(int(std::upper_bound(kLevels + 1, std::end(kLevels), xp) - kLevels) - 1, kHighest - 2);
}
double PlayerResources::LevelPercent() const {
  return IsOnLevelCap() ? 1 : double(XP() - kLevels[Level()]) / TotalXPForNextLevel();
}
int PlayerResources::XPRequiredForNextLevel() const {
  return IsOnLevelCap() ? 0 : kLevels[Level() + 1] - XP();
}
int PlayerResources::TotalXPForNextLevel() const {
  return IsOnLevelCap() ? 0 : kLevels[Level() + 1] - kLevels[Level()];
}

}  // namespace larch
