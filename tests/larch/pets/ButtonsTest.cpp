// Whatever a player presses, however often and on however bad a line: it happens once and whole, or not at
// all; what is shown is what it costs; and who has too little pays nothing and is told what is missing.
#include <gtest/gtest.h>

#include "base/text/Strings.h"
#include "core/Config.h"
#include "larch/data/EAnvilObjects.h"
#include "larch/data/IScreens.h"
#include "larch/rules/Tasks.h"
#include "tests/support/ScreenPlayer.h"

using namespace larch;

namespace {

constexpr int kBramblehog = 5, kPocketMoney = 1;

struct Shop : IScreens {  // writes down what it was asked for
  void ShowMarketPopup(int resourceId, const std::string&, const ResourceItems&, bool) override {
    wanted.push_back(resourceId);
  }
  std::vector<int> wanted;
};

// One run of a player who has what it takes.
struct Evening {
  explicit Evening(const GameServer& at, int64_t id) : player(at, id) {
    player.Do([&] { SetScreens(shop); });
  }

  void Press(const std::string& what) {
    player.Wait(20);
    read += player.Reads();
    for (int i = 0; i < presses; ++i) player.Press(what);
  }
  void Choose(const Ref<UniverseObject>& home) {
    for (int i = 0; i < presses; ++i)
      player.Do([&] {
        if (PlayerWorld::Instance()->CanSelectUO(home->HashId))
          PlayerWorld::Instance()->CompleteSelectBuilding(home);
      });
  }

  Ref<UniverseObject> Build(int buildingId, int x) {
    const Ref<UniverseObject> building = player.Do([&] {
      const auto made = UniverseObject::Create(*Building::Get(buildingId), x, 10);
      made->ConstructionState->CompleteBuilding();
      PlayerWorld::Instance()->Insert(made);
      return made;
    });
    player.Wait(100);
    return building;
  }
  void OwnPet() {
    home = Build(Building::HABITAT_EARTH, 10);
    otherHome = Build(Building::HABITAT_EARTH, 20);
    player.Do([&] {
      pet = PlayerUnit::Create(kBramblehog, home->HashId);
      pet->SetLevel(5);
      PlayerUnits::Instance()->Insert(pet);
    });
    player.Wait(100);
  }
  void OwnEgg(int seconds) {
    home = Build(Building::HABITAT_EARTH, 10);
    player.Do([&] {
      egg = PlayerSlots::Instance()->HatcherySlots().front();
      egg->Set(core::Config::ServerTime(), seconds, HatchSlot::Create(kBramblehog)->GetBytes());
    });
    player.Wait(1100);
  }
  void OwnTree() {
    Build(Building::TREE_OF_LIFE_1, 10);
    for (const auto& [resource, amount] : {std::pair(CResource::COINS, 1000000), {CResource::XP, 400000}})
      Have(resource, amount);
  }
  void CollectCoins() {
    player.Do([] {
      PlayerWorld::Instance()->OnCollectedFromBuilding.dispatch(nullptr, {CResource::COINS, 300});
    });
    player.Wait(100);
  }
  int Has(int resource) {
    return player.Do([&] { return PlayerResources::Instance()->GetValue(resource); });
  }
  void Have(int resource, int amount) {
    player.Do([&] {
      const Ref<PlayerResources>& has = PlayerResources::Instance();
      has->AdjustResource({resource, amount - has->GetValue(resource)});
    });
    player.Wait(100);
  }

  ScreenPlayer player;
  const Ref<Shop> shop = player.Do([] { return Make<Shop>(); });
  int presses = 5;   // of each button
  std::string read;  // until now
  Ref<UniverseObject> home, otherHome;
  Ref<PlayerUnit> pet;
  Ref<anvil::AnvilTimer> egg;
};

std::string Shown(int amount) {
  return std::abs(amount) < 10000 ? std::to_string(std::abs(amount))
                                  : base::Strings::ToCoolFormat(std::abs(amount), 1, 10000);
}

// All that counts.
std::string Possessions(GamePlayer& player) {
  return player.Do([] {
    const Ref<PlayerResources>& has = PlayerResources::Instance();
    std::string all = std::to_string(has->Coins()) + " coins, " + std::to_string(has->Cash()) + " gems, " +
                      std::to_string(has->Food()) + " food, " + std::to_string(has->XP()) + " experience";
    for (const Ref<PlayerUnit>& pet : PlayerUnits::Instance()->All())
      all += ", pet " + std::to_string(pet->XP) + " at " + std::to_string(pet->HostId);
    const Ref<anvil::AnvilTimer> egg = PlayerSlots::Instance()->HatcherySlots().front();
    if (egg->IsActive()) all += egg->IsComplete() ? ", a hatched egg" : ", an egg";
    if (const auto tree = PlayerWorld::Instance()->TreeOfLife())
      all += ", tree " + std::to_string(tree->BuildingId);
    for (const int id : Tasks::Instance()->DeliveredTaskIds()) all += ", quest " + std::to_string(id);
    return all;
  });
}

struct Errand {
  const char* name;
  std::function<void(Evening&)> prepare, act;  // opens the window, and presses
  int price = 0;     // the resource that is paid or given, for an amount that the window names
  int counting = 1;  // of five presses
};
const Errand kErrands[] = {
    {"a pet is fed", &Evening::OwnPet,
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowFeedPopup(e.pet); });
       e.Press("feed-screen-feed-button");
     },
     CResource::FOOD, 5},
    {"a pet is sold", &Evening::OwnPet,
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowFeedPopup(e.pet); });
       e.Press("Sell");
       e.Press("Yes");
     },
     CResource::COINS},
    {"a pet moves", &Evening::OwnPet,
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowFeedPopup(e.pet); });
       e.Press("Move");
       e.Choose(e.otherHome);
     }},
    {"a hatched pet is placed", [](Evening& e) { e.OwnEgg(1); },
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowCompleteHatchPopup(e.egg); });
       e.Press("Place");
       e.Choose(e.home);
     }},
    {"a hatched pet is sold", [](Evening& e) { e.OwnEgg(1); },
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowCompleteHatchPopup(e.egg); });
       e.Press("Sell");
     }},
    {"an egg hatches at once", [](Evening& e) { e.OwnEgg(5000); },
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowSlotSpeedUpPopup(e.egg, CResource::HATCH_SLOT); });
       e.Press("speed-up-finish-button");
     },
     CResource::CASH},
    {"a tree of life grows", &Evening::OwnTree,
     [](Evening& e) {
       e.player.Do([] { Screens().ShowPetMaxLevel(); });
       e.Press("pet-max-level-button");
     },
     CResource::COINS},
    {"a quest is delivered", &Evening::CollectCoins,
     [](Evening& e) {
       e.player.Do([] { Screens().ShowQuestInfoPopup(kPocketMoney); });
       e.Press("quest-complete-button");
     },
     CResource::COINS},
};

}  // namespace

struct ButtonsTest : testing::Test {
  GameServer at;
  int64_t id = 1000;  // a new player each time
};

TEST_F(ButtonsTest, FivePressesOnABadLineAreOneOrNone) {
  const std::string ways[] = {"",
                              "'how': 'delay', 'ms': 4000",
                              "'how': 'refuse', 'kind': 1",
                              "'how': 'refuse', 'kind': 2",
                              "'how': 'refuse', 'kind': 3",
                              "'how': 'lose'",
                              "'how': 'withhold'",
                              "'how': 'cut'",
                              "'how': 'cut', 'before': true"};
  for (const Errand& errand : kErrands) {
    SCOPED_TRACE(errand.name);
    const auto actOnce = [&](Evening& evening) {
      evening.player.Do([] { ui::PopUpManager::CloseAllPopups(); });
      evening.presses = errand.counting;
      errand.act(evening);
      evening.player.Wait(2000);
      return Possessions(evening.player);
    };
    std::string before, after;
    {
      Evening patient(at, ++id);
      errand.prepare(patient);
      before = Possessions(patient.player);
      after = actOnce(patient);
      EXPECT_NE(before, after);
    }
    for (const std::string& way : ways) {
      SCOPED_TRACE(way);
      Evening evening(at, ++id);
      errand.prepare(evening);
      if (!way.empty()) at.server->Do("{'do': 'fail', 'method': 'ExecCG', " + way + "}");
      errand.act(evening);
      evening.player.Wait(35000);  // what was lost is sent again
      at.server->Do("{'do': 'calm'}");
      const std::string now = Possessions(evening.player);
      EXPECT_TRUE(now == before || now == after) << now << "\nbefore: " << before << "\nafter: " << after;
      if (now == before) {
        EXPECT_EQ(after, actOnce(evening)) << "the next press counts";
      }
      GamePlayer again(at, id);
      EXPECT_EQ(after, Possessions(again));
    }
  }
}

TEST_F(ButtonsTest, WhatIsShownIsTakenAndWhoHasLessPaysNothing) {
  for (const Errand& errand : kErrands) {
    if (errand.price == 0) continue;
    SCOPED_TRACE(errand.name);
    const auto act = [&](std::optional<int> balance) {
      Evening evening(at, ++id);
      errand.prepare(evening);
      if (balance) evening.Have(errand.price, *balance);
      const std::string before = Possessions(evening.player);
      const int had = evening.Has(errand.price);
      evening.presses = 1;
      errand.act(evening);
      evening.player.Wait(2000);
      const int change = evening.Has(errand.price) - had;
      if (balance) {
        EXPECT_EQ(std::vector<int>{errand.price}, evening.shop->wanted);
        EXPECT_EQ(before, Possessions(evening.player));
      } else {
        EXPECT_NE(std::string::npos, evening.read.find(" " + Shown(change) + " ")) << change << evening.read;
      }
      return change;
    };
    const int change = act(std::nullopt);
    if (change < 0) act(-change - 1);
  }
}
