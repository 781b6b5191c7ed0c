// Random evenings of somebody who breeds with boosts, pays real money and does what quests ask for, in a
// page, on a phone and on two phones. The line is bad, and the power fails. Whatever happens, each deed has
// counted whole or not at all in the end, and who has paid has the gems, once.
#include <gtest/gtest.h>

#include <random>

#include "larch/player/PlayerSlots.h"
#include "larch/player/PlayerUnits.h"
#include "larch/player/PlayerWorld.h"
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
  };
  State Look() {
    return player->Do([] {
      const Ref<PlayerResources>& has = PlayerResources::Instance();
      return State{has->Coins(), has->Cash(), Tasks::Instance()->Progress(*Task::Get(kPocketMoney)),
                   The(Building::BREEDING_GARDEN)->DefaultSlot()->IsActive()};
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
    const State before = Look();
    for (const char* method : {"ExecCG", "SetOrderDelivered", "GetOutstandingOrders"})
      if (Pick(2))
        server->Do("{'do': 'fail', 'method': '" + std::string(method) +
                   "', 'how': " + ways[Pick(int(std::size(ways)))] + "}");
    const int deed = Pick(3);
    SCOPED_TRACE(deed == 0 ? "breeds" : deed == 1 ? "collects" : "pays");
    const int paid = deed == 0 ? (Breed(), 0) : deed == 1 ? (Collect(), 0) : Pay();
    player->Wait(Pick(4) ? Pick(100) : Pick(4000));
    if (Pick(2)) Start();
    server->Do("{'do': 'calm'}");
    player->Wait(35000);
    if (!phones.empty()) phone = size_t(Pick(int(phones.size())));
    Start();
    player->Wait(15000);

    const State now = Look();
    EXPECT_EQ(before.gems + paid, now.gems);
    EXPECT_EQ(before.coins - (now.isBreeding ? kBoost : 0) + now.collected - before.collected, now.coins);
    done[deed] += paid > 0 || now.isBreeding || now.collected > before.collected;
    player->Do([] { The(Building::BREEDING_GARDEN)->DefaultSlot()->Reset(); });
    player->Wait(500);
  }

  std::mt19937 random;
  Ref<LocalServer> server;
  std::string name;
  std::vector<std::string> phones;
  size_t phone = 0;  // in the player's hands
  std::unique_ptr<OnlinePlayer> player;
  std::array<int, 3> done{};  // that have counted
};

}  // namespace

TEST(RandomEvenings, LoseNothingAndDoubleNothing) {
  const TemporaryFolder folder;
  const Ref<LocalServer> server =
      Make<LocalServer>(server::Options{.content = OnlinePlayer::SetUp(folder.path)});
  std::array<int, 3> done{};
  for (uint32_t seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Evening evening(seed, server, folder.path);
    for (int round = 0; round < 12 && !testing::Test::HasFailure(); ++round) evening.Round();
    for (size_t deed = 0; deed < done.size(); ++deed) done[deed] += evening.done[deed];
  }
  for (const int count : done) EXPECT_GT(count, 10);
}
