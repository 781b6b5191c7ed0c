#include "ui/UIRequirementManager.h"

#include "core/NetConnectivity.h"
#include "tests/ui/UITest.h"
#include "ui/button/Button.h"

using namespace ui;
using core::NetConnectivity;

struct Screen : UIControl {
  void Construct() override {
    UIControl::Construct();
    Require("internet");
    Require("sn-requests");
  }
};

struct RequirementTest : UITest {
  RequirementTest() {
    for (const char* id : {"internet", "sn-requests"})
      UIRequirementManager::RegisterRequirementHandler<Screen>(id, [this, id](Screen& screen, bool isMet) {
        screen.SetIsEnabled(isMet);
        if (!isMet) lacks = id;
      });
    UIRequirementManager::RegisterRequirement("sn-requests", [this] { return hasRequests; });
  }
  std::string lacks;
  bool hasRequests = true;
};

TEST_F(RequirementTest, AControlIsCheckedAnewWhenAConditionChangesAndWhenItIsShown) {
  const Ref<Screen> screen = Make<Screen>();
  EXPECT_FALSE(screen->IsEnabled());
  EXPECT_EQ("internet", lacks);
  NetConnectivity::SetStatus(NetConnectivity::CONNECTED);
  EXPECT_TRUE(screen->IsEnabled());

  NetConnectivity::SetStatus(NetConnectivity::DISCONNECTED);
  hasRequests = false;
  NetConnectivity::SetStatus(NetConnectivity::CONNECTED);
  EXPECT_FALSE(screen->IsEnabled());  // the other one is still missing
  EXPECT_EQ("sn-requests", lacks);
  hasRequests = true;
  root->addChild(screen);
  EXPECT_TRUE(screen->IsEnabled());
}

TEST_F(RequirementTest, AButtonThatNeedsTheNetWaitsForIt) {
  const Ref<Button> login = Make<Button>("Log in");
  UIRequirementManager::Add(*login, EUIRequirement::INTERNET);
  EXPECT_FALSE(login->IsEnabled());
  NetConnectivity::SetStatus(NetConnectivity::CONNECTED);
  EXPECT_TRUE(login->IsEnabled());
}

TEST_F(RequirementTest, AWindowTakesOverWhatItsContentNeeds) {
  struct Window : UIControl {};
  bool isMet = true;
  UIRequirementManager::RegisterRequirementHandler<Window>("internet",
                                                           [&](Window&, bool value) { isMet = value; });
  const Ref<Window> window = Make<Window>();
  UIRequirementManager::Copy(*Make<Screen>(), *window);
  EXPECT_FALSE(isMet);
}
