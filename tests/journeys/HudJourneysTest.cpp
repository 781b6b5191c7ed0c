// What stands around the world, as the player sees and presses it.
#include <gtest/gtest.h>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "apps/pilot/Pilot.h"
#include "platform/sdl/Host.h"

struct HudJourneys : testing::Test {
  HudJourneys() {
    OpenPackage();
    host.emplace(platform::Host::Options{.width = 760, .height = 600, .isInPage = true, .isOffscreen = true});
    Entry::Find("scene:hud").start();
    pilot.answer("wait 1000");
  }
  bool Sees(const std::string& text) {
    return pilot.answer("tree").find("\"text\":\"" + text) != std::string::npos;
  }
  bool Logged(const std::string& text) { return pilot.answer("log").find(text) != std::string::npos; }

  std::optional<platform::Host> host;
  Pilot pilot;
};

TEST_F(HudJourneys, TheHeaderFollowsWhatThePlayerHas) {
  EXPECT_TRUE(Sees("5,000"));
  pilot.answer("tap More");
  pilot.answer("wait 100");
  for (const char* balance : {"999,999", "1.0M", "1.3M", "26"}) EXPECT_TRUE(Sees(balance)) << balance;
}

TEST_F(HudJourneys, WhoPointsAtSomethingReadsWhatItIs) {
  pilot.answer("move 250 22");  // the coins
  pilot.answer("wait 100");
  EXPECT_TRUE(Sees("You have 5,000 coins"));
  pilot.answer("move 400 22");  // the gems
  pilot.answer("wait 100");
  EXPECT_FALSE(Sees("You have 5,000 coins"));
  EXPECT_TRUE(Sees("You have 15 gems"));
  pilot.answer("move 400 300");
  pilot.answer("wait 100");
  EXPECT_FALSE(Sees("You have"));
}

TEST_F(HudJourneys, ButtonsLeadToTheirScreens) {
  const std::pair<const char*, const char*> doors[] = {
      {"tap 286 22", "ShowAddResourcePopup"},
      {"tap 578 22", "ShowAddResourcePopup"},
      {"tap 32 150", "ShowQuestInfoPopup"},
      {"tap 54 450", "ShowQuestsPopup"},
      {"tap bottom-build-button", "ShowBuildingsMarketPopup"},
      {"tap bottom-pets-button", "ShowUnitMarketPopup"},
      {"tap 100 562", "ShowStoragePopup"},
      {"tap 168 562", "ShowCollectionsScreen"}};
  for (const auto& [press, door] : doors) {
    pilot.answer(press);
    pilot.answer("wait 100");
    EXPECT_TRUE(Logged(door)) << press;
  }
}

TEST_F(HudJourneys, WhatIsBeingPlacedCanBeCalledOff) {
  EXPECT_TRUE(pilot.answer("tap Build").find("\"ok\":true") != std::string::npos);
  pilot.answer("wait 300");
  EXPECT_TRUE(Sees("Cancel"));
  pilot.answer("tap 705 505");
  pilot.answer("wait 300");
  EXPECT_FALSE(Sees("Cancel"));
}
