/*
 * Plays keys, pointers and time to the native stage and checks who reacts. Keys go to the stage's
 * listeners by priority, while a click is made of a press and a release and climbs from its target
 * to the stage. Page views and pictures are tried on the same stage, the first with a scripted
 * page that notes what is opened, the second with files that load as time advances.
 */
#include "platform/native/NativeStage.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "platform/native/LoadedImage.h"
#include "platform/native/PageView.h"
#include "platform/native/TextField.h"
#include "platform/page/ScriptedPage.h"

using namespace platform;

TEST(NativeStage, BackClosesOneCalloutAtATime) {
  const Ref<NativeStage> stage = NativeStage::Current();
  std::string closed;
  std::vector<Connection> callouts;
  // Both callouts have the highest priority, so the one added first gets the key first.
  // stopImmediate keeps it from the other callout and from the world, and preventDefault keeps
  // BACK from leaving the window.
  for (const char name : {'a', 'b'})
    callouts.push_back(stage->onKeyDown.add(
        [&closed, name](KeyEvent& event) {
          closed += name;
          event.preventDefault();
          event.stopImmediate();
        },
        std::numeric_limits<int>::max()));
  Connection world = stage->onKeyDown.add([&](KeyEvent&) { closed += "world"; });
  stage->keyDown(Key::BACK);
  // Repeats of a held key reach no listener; otherwise the journal would have a second "a" here
  // and a second "world" below.
  stage->keyDown(Key::BACK, false, false, true);  // held
  // The first callout closes by dropping its connection, which leaves the next BACK to the second.
  callouts.erase(callouts.begin());
  stage->keyDown(Key::BACK);
  callouts.clear();
  stage->keyDown(Key::SPACE);
  stage->keyDown(Key::SPACE, false, false, true);  // held
  EXPECT_EQ("abworld", closed);
  EXPECT_FALSE(stage->window().hasLeft());
}

TEST(NativeStage, AClickIsForWhatWasPressedAndReleased) {
  const Ref<NativeStage> stage = NativeStage::Current();
  const Ref<TextField> send = Make<TextField>();
  stage->addChild(send);
  int clicks = 0, clicksAnywhere = 0;
  Connection a = send->onClick.add([&] { ++clicks; }), b = stage->onClick.add([&] { ++clicksAnywhere; });
  const auto drag = [&](const Point& from, const Point& to) {
    stage->pressPointer(from);
    stage->releasePointer(to);
  };
  drag({50, 50}, {60, 60});
  drag({50, 50}, {200, 200});
  drag({200, 200}, {50, 50});
  // The first drag stays inside the field and counts for it and, climbing, for the stage. The
  // other two begin and end on different objects and count for nobody.
  EXPECT_EQ(std::pair(1, 1), std::pair(clicks, clicksAnywhere));
  drag({200, 200}, {210, 200});
  send->setVisible(false);
  drag({50, 50}, {50, 50});
  // Outside the field the stage itself is clicked. A hidden field is no target either, so the last
  // click also goes to the stage alone.
  EXPECT_EQ(std::pair(1, 3), std::pair(clicks, clicksAnywhere));
}

TEST(NativeStage, APageSaysWhoseItIsAndOpensWithAClick) {
  const Ref<ScriptedPage> browser = Make<ScriptedPage>();
  WebPage::Current().open(browser);
  const Ref<NativeStage> stage = NativeStage::Current();
  const Ref<PageView> wall = Make<PageView>("https://offers.example/wall?user=7");
  stage->addChild(wall);
  // The view shows only the host, without path or query, while the click opens the full address.
  EXPECT_EQ("offers.example", wall->text());
  stage->pressPointer({10, 10});
  stage->releasePointer({10, 10});
  EXPECT_EQ(std::vector<std::string>{wall->url()}, browser->opened);
}

TEST(NativeStage, APictureFromAnAddressHasNoSizeUntilItArrives) {
  // The path starts at the current directory, so the tests have to run from the directory that
  // holds tests/.
  const std::string samples = "file://" + std::filesystem::current_path().string() + "/tests/platform/data/";
  const Ref<LoadedImage> picture = Make<LoadedImage>(samples + "samples/palette.png"),
                         missing = Make<LoadedImage>(samples + "none.png"),
                         broken = Make<LoadedImage>(samples + "PictureTest.cpp");
  int errors = 0;
  Connection a = missing->onError.add([&] { ++errors; }), b = broken->onError.add([&] { ++errors; });
  const Ref<NativeButton> button = Make<NativeButton>();
  button->addChild(picture);
  NativeStage::Current()->addChild(button);
  // Loading hasn't begun to deliver yet; a layout that needs the size has to wait until time has
  // advanced.
  EXPECT_EQ(0, picture->width());
  Runtime::Current().advance(100);
  EXPECT_GT(picture->width(), 0);
  EXPECT_EQ(0, missing->width());
  EXPECT_EQ(2, errors);

  bool isClicked = false;
  Connection click = button->onClick.add([&] { isClicked = true; });
  picture->setWidth(300);
  // The point is near the right end of the stretched picture, so the button's clickable area must
  // follow the new width of its child.
  NativeStage::Current()->pressPointer({290, 0});
  NativeStage::Current()->releasePointer({290, 0});
  EXPECT_TRUE(isClicked);
}
