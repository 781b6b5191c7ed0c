// Windows and callouts as a player opens and closes them, over and over, by mouse and by finger.
#include "apps/Entry.h"
#include "apps/Package.h"
#include "apps/pilot/Pilot.h"
#include "platform/sdl/Host.h"
#include "tests/journeys/Remains.h"

using namespace platform;

static const char* const kStory[] = {
    "tap nest",
    "tap deeper-0",
    "tap deeper-1",
    "tap close-2",
    "tap nest-1-popup-close-button-",
    "tap deeper-0",
    "key back",
    "tap deeper-0",
    "tap all-1",
    "tap sell",
    "tap dialog-ok-button",
    "tap sell",
    "tap dialog-cancel-button",
    "move 45 130",
    "wait 50",
    "key escape",
    "move 130 310",
    "wait 50",
    "move 750 570",
    "wait 50",
    "move 400 500",
    "wait 50",
};

class Popups : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(By, Popups, testing::Bool(),
                         [](const auto& info) { return info.param ? "Mouse" : "Finger"; });

TEST_P(Popups, LeaveNothingBehind) {
  OpenPackage();
  Host host({.isInPage = GetParam(), .isOffscreen = true});
  Entry::Find("scene:popups").start();
  Pilot pilot;
  pilot.answer("wait 50");
  ExpectNothingRemains([&] {
    for (const char* command : kStory) {
      const std::string answer = pilot.answer(command);
      EXPECT_EQ(0u, answer.find("{\"ok\":true")) << command << " answers " << answer;
    }
  });
  EXPECT_NE(std::string::npos, pilot.answer("tree answer").find("\"text\":\"no\""));
  EXPECT_NE(std::string::npos, pilot.answer("log warn").find("\"entries\":[]"));
}
