/*
 * Tests the bridge between the game and the web page around it, with a ScriptedPage in the page's
 * place. Calls go out through WebPage::call, and the page answers later by invoking callbacks
 * registered by name. Listen registers such callbacks, which write down their name and their
 * arguments as JSON; Hears advances the runtime, then returns and clears the record. The first two
 * tests open no page and check what is left to do without one.
 */
#include "platform/page/WebPage.h"

#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/data/Json.h"
#include "platform/page/ScriptedPage.h"

using namespace platform;
using Outcome = ScriptedPage::Outcome;

struct PageTest : testing::Test {
  void Listen(const std::string& name) {
    WebPage::Current().addCallback(name, [this, name](const Vars& arguments) {
      heard += name + WriteJson(Make<Vars>(arguments)) + " ";
      return Var("thanks");
    });
  }
  std::string Hears(int64_t ms = 1) {
    Runtime::Current().advance(ms);
    return std::exchange(heard, "");
  }
  Ref<ScriptedPage> scripted = Make<ScriptedPage>();
  std::string heard;
};

TEST_F(PageTest, WithoutOneNothingIsAskedAndNothingAnswers) {
  WebPage& page = WebPage::Current();
  EXPECT_FALSE(page.available());
  EXPECT_EQ(Var(), page.call("GetFanStatus"));
  Listen("ProcessO");
  // The callback is registered, yet without a page it isn't run: the result is empty and not
  // "thanks".
  EXPECT_EQ(Var(), page.receive("ProcessO", {}));
  EXPECT_EQ(std::nullopt, page.parameter("lang"));
}

TEST_F(PageTest, WithoutOneAddressesOpenInTheMachinesOwnBrowser) {
  Device::Current().openUrl = [this](const std::string& url) {
    heard += url;
    return true;
  };
  // Only the web address is passed on. The file and the foreign scheme are dropped, or else heard
  // would hold them too.
  for (const char* url : {"https://game.example/?as=7", "file:///etc/passwd", "calculator:now"})
    WebPage::Current().openUrl(url, "_blank");
  EXPECT_EQ("https://game.example/?as=7", heard);
}

TEST_F(PageTest, AnswersComeByCallbacksInALaterTurn) {
  WebPage& page = WebPage::Current();
  page.open(scripted);
  Listen("OK_CB");
  scripted->parameterValues = {{"lang", "ru"}, {"empty", ""}};
  EXPECT_EQ("ru", page.parameter("lang"));
  // A parameter that is there but empty differs from one that is missing.
  EXPECT_EQ("", page.parameter("empty"));
  EXPECT_EQ(std::nullopt, page.parameter("uid"));
  EXPECT_EQ(Var("1"), page.call("GetFanStatus"));
  EXPECT_EQ(Var("thanks"), page.receive("OK_CB", {5}));
  EXPECT_EQ("OK_CB[5] ", std::exchange(heard, ""));
  EXPECT_THROW(page.call("Unheard"), std::runtime_error);

  // The call itself returns before anything is heard. In the answer, which comes a turn later, the
  // ids are joined by a comma and the empty text has become null.
  page.call("OK_ShowNotification", {"send-request", "1;2", "Hello", ""});
  EXPECT_EQ("", heard);
  EXPECT_EQ("OK_CB[\"send-request\",\"showNotification\",\"ok\",\"1,2\",null] ", Hears());
}

TEST_F(PageTest, AnswersAsItIsTold) {
  WebPage::Current().open(scripted);
  for (const char* name : {"FBUIResponse", "VK_OnOrderSuccess", "VK_OnOrderCancel", "VK_OnOrderFail"})
    Listen(name);
  // An answer gives the outcome, the delay in ms and how many times it comes: {FAIL, 1, 2} is
  // heard twice and {OK, 1, 0} not at all. pay advances by 1 ms only, so an answer due after 5000
  // is still silent there and is heard by the longer wait that follows.
  const auto pay = [&](ScriptedPage::Answer answer) {
    scripted->script("VK_ShowPayment", answer);
    WebPage::Current().call("VK_ShowPayment", {int64_t(5000000001)});
    return Hears();
  };
  EXPECT_EQ("VK_OnOrderSuccess[\"vk-5000000001\"] ", pay({}));
  EXPECT_EQ("VK_OnOrderCancel[] ", pay({Outcome::CANCEL}));
  EXPECT_EQ("VK_OnOrderFail[1] VK_OnOrderFail[1] ", pay({Outcome::FAIL, 1, 2}));
  EXPECT_EQ("", pay({Outcome::OK, 1, 0}));
  EXPECT_EQ("", pay({Outcome::OK, 5000}));
  EXPECT_EQ("VK_OnOrderSuccess[\"vk-5000000001\"] ", Hears(5000));

  WebPage::Current().call("FB_UI", {Make<Bag>(Bag{{"method", "pay"}, {"request_id", 7}}), "call-1"});
  // The answer is itself JSON text inside the JSON of the arguments, which is why its quotes
  // appear escaped.
  EXPECT_NE(heard.npos, Hears().find("\\\"status\\\":\\\"completed\\\",\\\"request_id\\\":7"));
  EXPECT_EQ("FB_UI", scripted->calls.back().name);
}

// Some pages answer before their function returns.
TEST_F(PageTest, ACallFromWithinACallWaitsForTheNextTurn) {
  struct Hasty : ScriptedPage {
    // Answers from inside the call. The callback must not run there, in the middle of the caller's
    // code, so receive returns an empty value and the callback runs in the next turn.
    Var call(const std::string&, const Vars&) override { return WebPage::Current().receive("ProcessO", {}); }
  };
  WebPage::Current().open(Make<Hasty>());
  Listen("ProcessO");
  EXPECT_EQ(Var(), WebPage::Current().call("InitBeacon", {1}));
  EXPECT_EQ("", heard);
  EXPECT_EQ("ProcessO[] ", Hears());
}
