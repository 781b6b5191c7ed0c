// Hollowmere's look has all its pictures, on every screen.
#include <gtest/gtest.h>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "hm/HMTheme.h"
#include "platform/display/Display.h"
#include "platform/display/FindOnStage.h"
#include "platform/sdl/Host.h"
#include "ui/button/TabBar.h"

using namespace platform;

struct Opened {
  bool isInPage;
  int width, height;
};
constexpr Opened kWindows[] = {
    {true, 1500, 1000}, {false, 960, 640}, {false, 1500, 1000}, {false, 2400, 1600}, {false, 3840, 2560}};

TEST(Styles, NoneLacksAPicture) {
  for (const Opened& window : kWindows) {
    SCOPED_TRACE(std::to_string(window.width) + (window.isInPage ? " in a page" : " on a device"));
    Context context;
    Context::Use use(context);
    OpenPackage();
    Host host(
        {.width = window.width, .height = window.height, .isInPage = window.isInPage, .isOffscreen = true});
    Entry::Find("scene:styles").start();
    Runtime::Current().advance(100);
    const Ref<ui::TabBar> pages = As<ui::TabBar>(FindOnStage("styles-tabs"));
    for (int i = 0; i < pages->DataProvider()->Length(); ++i) {
      pages->SetSelectedIndex(i);
      Runtime::Current().advance(100);
    }
    for (const LogEntry& entry : Log::Entries()) EXPECT_LT(entry.Severity, 3) << entry.Message;
  }
}

TEST(Styles, ASecondThemeIsRefusedAndHearsNothing) {
  OpenPackage();
  Host host({.isOffscreen = true});
  Entry::Find("scene:styles").start();
  Runtime::Current().advance(100);
  const Ref<Stage> stage = Display::Current().stage();
  EXPECT_THROW(Make<hm::HMTheme>(stage), std::invalid_argument);
  int heard = 0;
  const Connection listener = larch::LarchTheme::OnObjectAdded().add([&] { ++heard; });
  stage->addChild(Make<Sprite>());
  EXPECT_EQ(1, heard);
}

// Screens lie above the theme and are known by their names.
namespace pets {
struct BuildingSlotRenderer : ui::Button {};
}  // namespace pets

TEST(Styles, TilesOfTheScreensAreKnownByName) {
  OpenPackage();
  Host host({.isOffscreen = true});
  Entry::Find("scene:styles").start();
  Runtime::Current().advance(100);
  const Ref<ui::Button> tile = Make<pets::BuildingSlotRenderer>();
  Display::Current().stage()->addChild(tile);
  EXPECT_TRUE(tile->Skin(ui::Look::DISABLED));
}
