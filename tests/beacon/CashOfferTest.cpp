#include <gtest/gtest.h>

#include "beacon/payments/CashOfferManager.h"
#include "tests/support/LocalServer.h"
#include "tests/support/ServicePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace util;
using namespace beacon;

constexpr int kObject = 154;

TEST(CashOfferLogic, OffersWhatThePlayerUsesToPay) {
  const struct {
    const char* says;
    CashOfferLogic::Spending everywhere, here;
    int previous, index, least, most;  // dollars of the first package
  } players[] = {
      {"four purchases of five dollars", {4, 2000}, {4, 2000}, -1, 0, 5, 5},
      {"small sums", {4, 400}, {4, 400}, 0, 1, 3, 3},
      {"large sums are halved", {1, 3000}, {1, 3000}, 1, 2, 15, 15},
      {"very large ones even more", {1, 10000}, {1, 10000}, 2, 3, 25, 25},
      {"only in other games", {2, 1400}, {}, 4, 4, 7, 7},
      {"never", {}, {}, -1, 3, 1, 2},
      {"never, and there was an offer of the game's own", {}, {}, 99, 4, 1, 2},
      {"free of charge", {1, 0}, {1, 0}, -1, 0, 1, 4},
  };
  for (const auto& player : players)
    for (int i = 0; i < 20; ++i) {
      const auto choice = CashOfferLogic::Generate(player.everywhere, player.here, 5, player.previous);
      EXPECT_EQ(player.index, choice.DiscountIndex) << player.says;
      EXPECT_LE(player.least * 100, choice.UsdAmount1) << player.says;
      EXPECT_GE(player.most * 100, choice.UsdAmount1) << player.says;
      EXPECT_LE(3 * choice.UsdAmount1, choice.UsdAmount2) << player.says;
    }
  const std::map<int, int> packages = {{10, 10}, {11, 12}, {51, 55}, {100, 100}, {101, 110}, {337, 340}};
  for (const auto& [amount, rounded] : packages) EXPECT_EQ(rounded, CashOfferLogic::RoundUp(amount));
}

struct CashOfferTest : testing::Test {
  CashOfferTest() {
    ServicePlayer::SetUp(folder.path);
    Begin(ann);
  }
  void Begin(ServicePlayer& player, const CashOfferTerms& terms = {"gems"}) {
    player.Start();
    player.StartStore();
    player.Do([&] {
      Make<CashOfferManager>(
          kObject, [](int cents) { return cents / 8; }, terms);
    });
    player.Wait(500);
  }
  static Ref<CashOfferManager> Manager() { return CashOfferManager::Instance(); }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder.path});
  ServicePlayer ann{server->Url(""), "100", server};
};

TEST_F(CashOfferTest, AnOfferIsTheSameWhereverThePlayerGoes) {
  const Ref<CashOfferData> offer = ann.Do([] { return Manager()->ActiveOffer(); });
  ASSERT_TRUE(offer);
  EXPECT_EQ(2u, offer->OfferItems().size());
  EXPECT_EQ(3, offer->OfferDiscountIndex);
  ann.Do([&] {
    const CashOfferItemData& first = *offer->OfferItems()[0];
    EXPECT_EQ("$" + std::to_string(first.UsdAmount / 100) + ".00", first.FormattedCost());
    EXPECT_EQ(first.GameCurrencyAmount, first.PD()->Quantity);
    EXPECT_TRUE(offer->IsValid());
    EXPECT_EQ(8u, offer->GetRemainingTimeFormatted("{0:00}:{1:00}:{2:00}").size());
  });
  ServicePlayer later{server->Url(""), "100", server};
  Begin(later);
  EXPECT_TRUE(later.Do([] { return Manager()->HasOffer(); }));
  EXPECT_EQ(offer->GetBytes(), later.Do([] { return Manager()->ActiveOffer()->GetBytes(); }));
}

struct Cooldown {
  const char* says;
  int32_t seconds;
  bool isOfferedInTheHour;
};
TEST_F(CashOfferTest, TheNextOneComesWhenItsTimeHasCome) {
  const Cooldown cooldowns[] = {{"it is over in an hour", 3600, true}, {"it is over in three", 10800, false}};
  for (const Cooldown& cooldown : cooldowns) {
    ServicePlayer before{server->Url(""), "100", server}, after{server->Url(""), "100", server};
    Begin(before);
    before.Do([&] { Manager()->IncreaseCooldown(cooldown.seconds, true); });
    before.Wait(1500);
    Begin(after);
    EXPECT_FALSE(after.Do([] { return Manager()->HasOffer(); })) << cooldown.says;
    after.Wait(3610 * 1000);
    EXPECT_EQ(cooldown.isOfferedInTheHour, after.Do([] { return Manager()->HasOffer(); })) << cooldown.says;
  }
}

TEST_F(CashOfferTest, ALogicWithoutAnOpinionGivesTheFirstBonus) {
  ServicePlayer bob{server->Url(""), "200", server};
  Begin(bob, {.Logic = [](const auto&, const auto&, int, int) {
          return CashOfferLogic::Choice{CashOfferData::NO_DISCOUNT, 200, 400};
        }});
  const Ref<CashOfferData> offer = bob.Do([] { return Manager()->ActiveOffer(); });
  ASSERT_TRUE(offer);
  EXPECT_EQ(0, offer->OfferDiscountIndex);
}
