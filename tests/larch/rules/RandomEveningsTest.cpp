// Random evenings of somebody who breeds with boosts, pays real money, races and does what quests ask for, in
// a page, on a phone and on two phones. The line is bad, and the power fails. Whatever happens, each deed has
// counted whole or not at all in the end, and who has paid has the gems, once.
#include <gtest/gtest.h>

#include <numeric>
#include <random>

#include "larch/player/PlayerSlots.h"
#include "larch/player/PlayerUnits.h"
#include "larch/player/PlayerWorld.h"
#include "larch/racerules/RaceOutcome.h"
#include "larch/racerules/RaceStorage.h"
#include "larch/records/CResource.h"
#include "larch/rules/Breed.h"
#include "larch/rules/ObjectActions.h"
#include "larch/rules/Purchase.h"
#include "larch/rules/Tasks.h"
#include "tests/support/LocalServer.h"
#include "tests/support/OnlinePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace larch;

namespace {

constexpr int kBoost = 366, kBramblehog = 5, kEmberpup = 1, kToastcat = 6;
constexpr int kPocketMoney = 1;  // a quest to collect coins

struct Evening {
  Evening(uint32_t seed, const Ref<LocalServer>& where, const std::string& folder)
      : random(seed), server(where), name(std::to_string(1000 + seed)) {
    for (uint32_t phone = 0; phone < seed % 3; ++phone)
      phones.push_back(folder + "/" + name + "-" + std::to_string(phone));
    Start();
    player->Do([] {
      for (const int building : {Building::BREEDING_GARDEN, Building::HABITAT_EARTH}) {
        const Ref<UniverseObject> thing = UniverseObject::Create(*Building::Get(building), 10, 10);
        thing->ConstructionState->CompleteBuilding();
        PlayerWorld::Instance()->Insert(thing);
      }
      for (const int kind : {kBramblehog, kEmberpup}) PlayerUnits::AwardUnit(kind);
      Strike({.Amounts = {{CResource::COINS, 100000}}});
    });
    player->Wait(500);
    player->Do([] { Pets().front()->MoveToHostId(The(Building::HABITAT_EARTH)->HashId); });
    player->Do([] { PlayerUnits::Instance()->Update(Pets().front()); });
    player->Wait(500);
  }

  static Ref<UniverseObject> The(int building) {
    return PlayerWorld::Instance()->GetByBuildingId(building).at(0);
  }
  static PlayerUnits::Pets Pets() { return PlayerUnits::Instance()->All(); }
  int Pick(int below) { return int(random() % uint32_t(below)); }

  void Start() {  // again, when the power has failed
    player = nullptr;
    player = std::make_unique<OnlinePlayer>(server->Url(""), name, server);
    player->Begin(phones.empty() ? "" : phones[phone]);
  }

  struct State {
    int coins, gems, collected;
    bool isBreeding;
    int points;  // on the level of this round's race
  };
  State Look() {
    return player->Do([this] {
      const Ref<PlayerResources>& has = PlayerResources::Instance();
      return State{has->Coins(), has->Cash(), Tasks::Instance()->Progress(*Task::Get(kPocketMoney)),
                   The(Building::BREEDING_GARDEN)->DefaultSlot()->IsActive(), Level()->CumulativeScore()};
    });
  }

  // ---- What is done
  void Breed() {
    player->Do([] {
      larch::Breed::BeginBreed(The(Building::BREEDING_GARDEN), Pets()[0], Pets()[1], Unit::Get(kToastcat),
                               {.Amounts = {{CResource::COINS, -kBoost}}});
    });
  }
  void Collect() {
    player->Do([] { ObjectActions::CompleteWork(The(Building::HABITAT_EARTH)); });
    player->Wait(1000);
  }
  Ref<RaceLevel> Level() const { return RaceLevelHelper::GetLevel(1, level); }
  int Race() {  // gives the coins that it brings, if it begins
    player->Do([this] { RaceStorage::Instance()->Pay(Level()->RaceCost(), nullptr); });
    player->Wait(Pick(200));
    hasBegun = Pick(3) > 0;
    if (!hasBegun) return 0;
    player->Do([] { RaceStorage::Instance()->BeginRace(); });
    player->Wait(Pick(200));
    return player->Do([this] {
      const Ref<PlayerUnit> pet = PlayerUnit::Create(kToastcat, PlayerUnits::IN_STORAGE);
      pet->SetLevel(30);
      RaceRun run(Level()->Specs(), pet, Level()->Specs()->TutorialOpponents());
      while (!run.IsComplete()) run.Step(1 / 60.);
      Ref<RaceOutcome> outcome;
      do outcome = Make<RaceOutcome>(Level(), run);
      while (outcome->Reward && outcome->Reward->ResourceId == CResource::XP);  // a new level brings a gem
      outcome->Record();
      ResourceItems won = outcome->StarRewards;
      if (outcome->Reward) won.push_back(*outcome->Reward);
      std::erase_if(won, [](const CResourceItem& item) { return item.ResourceId != CResource::COINS; });
      return std::accumulate(won.begin(), won.end(), 0,
                             [](int sum, const auto& item) { return sum + int(item.Amount); });
    });
  }
  int Pay() {  // gives the gems that are paid for
    const int quantity = player->Do([] {
      const Purchase::Packs packs = Purchase::GemPrices();
      if (!packs.empty()) Purchase::Buy(packs[0], Purchase::SOURCE_MARKET);
      return packs.empty() ? 0 : int(packs[0].reward.Amount);
    });
    player->Wait(100);
    if (player->network->payments.empty()) return 0;
    const auto payment = player->network->payments.back();
    server->Do("{'do': 'order', 'id': " + std::to_string(payment.order) + ", 'status': 20}");
    for (int times = Pick(3); times > 0; --times)
      player->Do([&] { payment.callback({.Status = beacon::EOrderStatus::GATEWAY_SETTLED}); });
    return quantity;
  }

  void Round() {
    constexpr const char* ways[] = {"'withhold'",
                                    "'lose'",
                                    "'cut'",
                                    "'cut', 'before': true",
                                    "'null'",
                                    "'fault'",
                                    "'garble', 'seed': 7",
                                    "'delay', 'ms': 1500"};
    level = level % 9 + 1;
    hasBegun = false;
    const State before = Look();
    for (const char* method : {"ExecCG", "SetOrderDelivered", "GetOutstandingOrders"})
      if (Pick(2))
        server->Do("{'do': 'fail', 'method': '" + std::string(method) +
                   "', 'how': " + ways[Pick(int(std::size(ways)))] + "}");
    constexpr const char* deeds[] = {"breeds", "collects", "pays", "races"};
    const int deed = Pick(int(std::size(deeds)));
    SCOPED_TRACE(deeds[deed]);
    if (deed == 0) Breed();
    if (deed == 1) Collect();
    const int paid = deed == 2 ? Pay() : 0, won = deed == 3 ? Race() : 0;
    player->Wait(Pick(4) ? Pick(100) : Pick(4000));
    if (Pick(2)) Start();
    server->Do("{'do': 'calm'}");
    player->Wait(35000);
    if (!phones.empty()) phone = size_t(Pick(int(phones.size())));
    Start();
    player->Wait(15000);

    const State now = Look();
    EXPECT_EQ(before.gems + paid, now.gems);
    const bool hasRaced = now.points > before.points;
    const int price = player->Do([this] { return -int(Level()->RaceCost().Amount); });
    const int coins = before.coins - (now.isBreeding ? kBoost : 0) + now.collected - before.collected +
                      (hasRaced ? won - price : 0);
    const bool hasBrokenOff = hasBegun && !hasRaced && now.coins == coins - price;
    EXPECT_EQ(coins - (hasBrokenOff ? price : 0), now.coins);
    done[deed] += paid > 0 || now.isBreeding || now.collected > before.collected || hasRaced;
    player->Do([] { The(Building::BREEDING_GARDEN)->DefaultSlot()->Reset(); });
    player->Wait(500);
  }

  std::mt19937 random;
  Ref<LocalServer> server;
  std::string name;
  std::vector<std::string> phones;
  size_t phone = 0;  // in the player's hands
  std::unique_ptr<OnlinePlayer> player;
  std::array<int, 4> done{};  // that have counted
  int level = 0;              // of the race
  bool hasBegun = false;
};

}  // namespace

TEST(RandomEvenings, LoseNothingAndDoubleNothing) {
  const TemporaryFolder folder;
  const Ref<LocalServer> server =
      Make<LocalServer>(server::Options{.content = OnlinePlayer::SetUp(folder.path)});
  std::array<int, 4> done{};
  for (uint32_t seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Evening evening(seed, server, folder.path);
    for (int round = 0; round < 16 && !testing::Test::HasFailure(); ++round) evening.Round();
    for (size_t deed = 0; deed < done.size(); ++deed) done[deed] += evening.done[deed];
  }
  for (const int count : done) EXPECT_GT(count, 10);
}
