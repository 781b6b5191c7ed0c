/*
 * Clicks a registered button through the stage and expects full screen to be on as soon as the
 * click returns.
 */
#include "ui/FullScreenManager.h"

#include "platform/display/Quad.h"
#include "platform/native/NativeStage.h"
#include "tests/ui/UITest.h"

using namespace ui;

TEST_F(UITest, FullScreenIsAskedForWithinTheClickItself) {
  const Ref<platform::Quad> button = Add<platform::Quad>(20, 20);
  int changes = 0;
  bool mayChange = false;
  const Connection change = FullScreenManager::OnChanged().add([&] { ++changes; });
  // If both registrations acted, one click would toggle twice and end where it began.
  for (int i = 0; i < 2; ++i)  // a game that starts anew registers again
    FullScreenManager::RegisterButtonForFullScreen(
        button, [] { FullScreenManager::SetFullScreen(!FullScreenManager::FullScreen()); },
        [&] { return mayChange; });
  const auto click = [](const Point& at) {
    platform::NativeStage::Current()->pressPointer(at);
    platform::NativeStage::Current()->releasePointer(at);
  };
  click({5, 5});
  EXPECT_FALSE(FullScreenManager::FullScreen());
  mayChange = true;
  // Lies below the button, which is 20 high, so nothing changes.
  click({5, 50});
  click({5, 5});
  EXPECT_TRUE(FullScreenManager::FullScreen());
  EXPECT_EQ(1, changes);
}
