// The pilot's words stay as they are: scripts outside this project rely on them.
#include <gtest/gtest.h>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "apps/pilot/Pilot.h"
#include "platform/Device.h"
#include "platform/display/Display.h"
#include "platform/native/TextField.h"
#include "platform/page/WebPage.h"
#include "platform/sdl/Host.h"

using namespace platform;

TEST(Pilot, AnswersEveryCommand) {
  OpenPackage();
  Host host({.isOffscreen = true});
  WebPage::Current().addCallback("Add",
                                 [](const Vars& a) { return Var(ToNumber(a.at(0)) + ToNumber(a.at(1))); });
  WebPage::Current().addCallback("Show", [](const Vars& a) { return Var(Make<Vars>(a)); });
  Entry::Find("scene:meadow").start();
  Pilot pilot;
  pilot.answer("wait 100");

  const std::string picture = testing::TempDir() + "pilot.png";
  const std::pair<std::string, const char*> cases[] = {
      {"wait 50", R"({"ok":true,"now":150})"},
      {"until ball-7 1000", R"({"ok":true,"found":true,"now":150})"},
      {"until nobody 100", R"("found":false)"},
      {"tap ball-39", R"({"ok":true,"hit":{"class":"Ball","id":"ball-39"}})"},
      {"tap 1 1", R"("hit":{"class":"platform::Quad","id":""})"},
      {"tap nobody", R"({"ok":false,"error":"Nothing visible has the id \"nobody\""})"},
      {"press 400 300", R"("hit":{)"},
      {"move 410 300", R"("hit":{)"},
      {"release 410 300", R"("hit":{)"},
      {"drag 400 300 420 320 100", R"("hit":{)"},
      {"wheel 400 300 -1", R"("hit":{)"},
      {"pinch 400 300 2 100", R"("hit":{)"},
      {"key enter ctrl shift", R"({"ok":true})"},
      {"key nokey", R"("ok":false)"},
      {"type Привет, мир", R"({"ok":true})"},
      {"resize 640 480", R"({"ok":true})"},
      {"deactivate", R"({"ok":true})"},
      {"activate", R"({"ok":true})"},
      {"tree ball-7", R"({"ok":true,"tree":{"class":"Ball","id":"ball-7","x":)"},
      {"tree", R"("children":[{"class":)"},
      {"shot " + picture, R"({"ok":true,"w":640,"h":480})"},
      {"stats", R"("drawCalls":)"},
      {"page Add 2 3", R"({"ok":true,"result":5})"},
      {R"(page Show call-1 {"a": "b } \" c"} [1, 2] "" true 5px)",
       R"("result":["call-1",{"a":"b } \" c"},[1,2],"",true,"5px"]})"},
      {"log warn", R"({"ok":true,"entries":[]})"},
      {"sing", R"({"ok":false,"error":"There is no command \"sing\""})"},
      {"wait soon", R"("ok":false)"},
      {"page Subtract 2 3", R"("ok":false)"},
      {"quit now", R"({"ok":false,"error":"Too many words: now"})"},
      {"quit", R"({"ok":true})"},
  };
  for (const auto& [command, part] : cases) {
    const std::string answer = pilot.answer(command);
    EXPECT_NE(std::string::npos, answer.find(part)) << command << " answers " << answer.substr(0, 300);
  }
  EXPECT_TRUE(pilot.hasQuit());
}

// The start-up screen stands there, and on devices the other stage has units of its own.
TEST(Pilot, SeesAndTouchesTheNativeStageToo) {
  OpenPackage();
  Host host({.width = 800, .height = 600, .isInPage = false, .isOffscreen = true});
  EXPECT_TRUE(Device::Current().isAndroid());
  Pilot pilot;
  const Ref<TextField> offer = Make<TextField>();
  offer->SetHelperId("retry");
  offer->setText("Retry");
  offer->setX(600);
  offer->setY(400);
  int clicks = 0;
  Connection click = offer->onClick.add([&] { ++clicks; });
  NativeStage::Current()->addChild(offer);
  const auto answers = [&](const char* command, const char* part) {
    const std::string answer = pilot.answer(command);
    EXPECT_NE(std::string::npos, answer.find(part)) << command << " answers " << answer.substr(0, 500);
  };
  answers("tap retry", R"("hit":{"class":"platform::TextField","id":"retry"})");
  answers("tree", R"("class":"platform::TextField","id":"retry","x":600,)");

  Entry::Find("scene:meadow").start();
  pilot.answer("wait 100");
  Display::Current().stage()->resize(400, 300);
  answers("until retry", R"("found":true)");
  answers("tap retry", R"("hit":{"class":"platform::TextField","id":"retry"})");
  answers("tree", R"("id":"retry","x":300,"y":200,"w":50,"h":50,"text":"Retry")");
  answers("tap 310 210", R"("id":"retry")");
  EXPECT_EQ(3, clicks);
  answers("key back", R"("left":true)");
  EXPECT_TRUE(pilot.hasQuit());
}
