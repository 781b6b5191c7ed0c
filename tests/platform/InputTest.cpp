#include "platform/Input.h"

#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "platform/display/Pinch.h"
#include "platform/display/Quad.h"
#include "platform/native/NativeStage.h"

using namespace platform;

struct InputTest : testing::Test {
  InputTest() {
    display.start({0, 0, 200, 100}, [this] { return button; });
    Turn();
    button->Keep(button->onTouch.add([this](TouchEvent& event) {
      const Touch* touch = event.touchOn(*button);
      heard += !touch ? "gone " : touch->phase == TouchPhase::ENDED ? "ended " : "touched ";
    }));
  }
  std::string Turn() {
    Runtime::Current().advance(0);
    return std::exchange(heard, "");
  }

  std::string heard;
  Input& input = Input::Current();
  Display& display = Display::Current();
  Ref<Quad> button = Make<Quad>(10, 10);
};

TEST_F(InputTest, TheGpuStageHearsOfAReleaseBeforeTheClick) {
  Connection click = NativeStage::Current()->onClick.add([this] { heard += "clicked "; });
  input.pressPointer({5, 5});
  input.releasePointer({5, 5});
  EXPECT_EQ("", heard);  // never inside the call
  EXPECT_EQ("touched ended clicked ", Turn());
}

TEST_F(InputTest, PlacesFollowTheStagesOwnUnits) {
  display.stage()->resize(100, 50);
  input.pressPointer({19, 19});
  EXPECT_EQ("touched ", Turn());
  EXPECT_EQ(9.5, display.touches()->current()[0].now.x);
  EXPECT_EQ(2, display.contentScaleFactor());
}

TEST_F(InputTest, MovesOfATurnBecomeOneButNoPressIsLost) {
  for (int x = 0; x < 9; ++x) input.movePointer({double(x), 5});
  input.pressPointer({8, 5});
  input.movePointer({50, 5});
  input.movePointer({60, 5});
  EXPECT_EQ("touched touched touched ", Turn());
  EXPECT_EQ(60, display.touches()->current()[0].now.x);
}

TEST_F(InputTest, WhatTheWindowTellsKeepsItsPlaceAmongTheMoves) {
  Connection resize = NativeStage::Current()->onResize.add([this] { heard += "resized "; });
  input.movePointer({5, 5});
  input.resize(100, 100);
  input.movePointer({50, 5});
  EXPECT_EQ("touched resized gone ", Turn());
}

TEST_F(InputTest, APausedGameHearsOfTheWindowOnly) {
  Connection active = NativeStage::Current()->onActivate.add([this] { heard += "active "; });
  Runtime::Current().pause();
  input.pressPointer({5, 5});
  input.activate();
  EXPECT_EQ("active ", Turn());
  Runtime::Current().resume();
  EXPECT_EQ("touched ", Turn());
}

TEST_F(InputTest, WhoTurnsToAnotherWindowLetsGoOfAllThatIsPressed) {
  input.pressPointer({5, 5});
  Turn();
  button->Keep(button->onTouch.add([this](TouchEvent& event) {
    EXPECT_FALSE(button->hitTest(event.touchOn(*button)->position(*button)));  // so that it is no click
  }));
  input.deactivate();
  EXPECT_EQ("ended ", Turn());
  input.releasePointer({5, 5});
  EXPECT_EQ("", Turn());
}

TEST_F(InputTest, TwoFingersPinch) {
  Device::Current().isInPage = false;
  Device::Current().dpi = 100;  // 4 pixels begin a pinch
  display.start(
      {0, 0, 200, 100}, [this] { return button; }, true);
  Turn();
  const Ref<Pinch> pinch = Make<Pinch>(display.stage(), [this](const Pinch::Change& change) {
    EXPECT_EQ(change.scaleX, change.scaleY);
    heard += (change.phase == Pinch::Phase::BEGAN     ? "began "
              : change.phase == Pinch::Phase::CHANGED ? "by " + NumberText(change.scaleX) + " "
                                                      : "ended ");
  });
  input.pressFinger(1, {20, 50});
  input.pressFinger(2, {60, 50});
  input.moveFinger(2, {63, 50});
  EXPECT_EQ("", Turn());
  input.moveFinger(2, {70, 50});
  EXPECT_EQ("began ", Turn());
  input.moveFinger(2, {120, 50});
  EXPECT_EQ("by 2 ", Turn());
  input.releaseFinger(1, {20, 50});
  EXPECT_EQ("ended ", Turn());
}
