/*
 * Drives the native stage with keys and clicks, as a user would, to check the log view and buttons
 * that lie over the display. The fixture opens the log view by its keys and plays the server that
 * takes the reports. The last test puts a button among the display's own sprites, where a click
 * must respect what covers it.
 */
#include <gtest/gtest.h>

#include "base/NativeStageHelper.h"
#include "base/text/VLog.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "platform/display/Quad.h"

using namespace base;
using namespace platform;

static void Click(const Point& at) {
  NativeStage::Current()->pressPointer(at);
  NativeStage::Current()->releasePointer(at);
}

struct VLogTest : testing::Test {
  int reports = 0;
  bool isServerThere = false;
  // The connection is held as long as the fixture, and the answer comes within the call, so a
  // click has its result when it returns.
  const Connection keys =
      VLog::OpenWithKeys([this](const std::string&, const std::function<void(bool)>& whenDone) {
        ++reports;
        whenDone(isServerThere);
      });
  static void PressKeys() { NativeStage::Current()->keyUp(76, true, true); }
  // The texts on the stage, from the back.
  static std::vector<std::string> Texts() {
    std::vector<std::string> texts;
    // The views are children of the stage and the texts lie one level deeper. With the log open,
    // the first text is the log and the second the button's label.
    for (int i = 0; i < NativeStage::Current()->numChildren(); ++i) {
      const auto view = As<Container>(NativeStage::Current()->getChildAt(i));
      for (int j = 0; j < view->numChildren(); ++j)
        if (const auto field = As<TextField>(view->getChildAt(j))) texts.push_back(field->text());
    }
    return texts;
  }
};

TEST_F(VLogTest, ShowsWhatIsLoggedWhileItIsOpen) {
  Log::Info("one <b>");
  // One of the two modifier keys is missing, so nothing opens.
  NativeStage::Current()->keyUp(76, true, false);
  EXPECT_TRUE(Texts().empty());
  PressKeys();
  Log::Info("two");
  // A line logged while the view is open is looked for after a little time has passed; what was
  // logged before opening is there too, with "<b>" as plain text.
  Runtime::Current().advance(15);
  ASSERT_EQ(2u, Texts().size());
  EXPECT_NE(std::string::npos, Texts()[0].find("=> one <b>\n"));
  EXPECT_NE(std::string::npos, Texts()[0].find("=> two\n"));
  PressKeys();
  EXPECT_TRUE(Texts().empty());
  Log::Info("three");
  PressKeys();
  EXPECT_NE(std::string::npos, Texts().at(0).find("=> three\n"));
}

TEST_F(VLogTest, SaysOkWhenTheReportHasArrivedAndCanBeOpenedAgain) {
  const Point button = {NativeStage::Current()->width() - 50, 30};
  PressKeys();
  Click(button);
  EXPECT_EQ("Send", Texts().at(1));
  isServerThere = true;
  // The first report has failed, so the button still says "Send" and tries again. Once it says
  // "OK", a click closes the view and sends nothing: three clicks, two reports.
  Click(button);
  EXPECT_EQ("OK", Texts().at(1));
  Click(button);
  EXPECT_TRUE(Texts().empty());
  EXPECT_EQ(2, reports);
  PressKeys();
  EXPECT_EQ("Send", Texts().at(1));
}

TEST(NativeStageHelper, AClickReachesWhatIsSeenThere) {
  const Ref<Container> screen = Make<Container>(), button = Make<Container>();
  Display::Current().start({0, 0, 800, 600}, [&] { return screen; });
  Runtime::Current().advance(100);
  screen->addChild(button);
  // The button has no size but that of its child, so a click at 50 hits it and one at 150 misses.
  button->addChild(Make<Quad>(100, 100));
  int shares = 0;
  const Connection share = NativeStageHelper::RegisterButton(button, [&] { ++shares; });
  Click({50, 50});
  Click({150, 50});
  EXPECT_EQ(1, shares);
  const Ref<Quad> popup = Make<Quad>(800, 600);
  screen->addChild(popup);
  // The popup lies in front and takes this click. The last click finds the place free, but the
  // button has left the stage, so the count stays at 1.
  Click({50, 50});
  popup->removeFromParent();
  screen->removeChild(button);
  Click({50, 50});
  EXPECT_EQ(1, shares);
}
