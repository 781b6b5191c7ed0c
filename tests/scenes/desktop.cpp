// A whole small application: screens that slide in and lead to each other, rising texts, a pointer of its
// own.
#include "ui/desktop/Desktop.h"
#include "platform/Tween.h"
#include "platform/display/Quad.h"
#include "platform/display/Stage.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/button/Button.h"
#include "ui/desktop/ScreenNavigator.h"
#include "ui/popup/Screen.h"

using namespace ui;

// One colour, and a button for the next screen.
class Chamber : public Screen {
 public:
  Chamber(std::string name, uint32_t colour) : fName(std::move(name)), fColour(colour) {}
  Signal<> OnNext;

 protected:
  void Initialize() override {
    addChild(fGround = Make<platform::Quad>(10, 10, fColour));
    const Ref<Button> next = Add(Make<Button>("Leave the " + fName), {20, 20});
    next->SetHelperId("leave-" + fName);
    next->Keep(next->OnRelease.add([this] { OnNext.dispatch(); }));
    const Ref<Button> feed = Add(Make<Button>("Feed"), {20, 60});
    feed->SetHelperId("feed-" + fName);
    feed->Keep(feed->OnRelease.add([] {
      Desktop::Instance()->ScrollingCombatText()->Show({.Message = "+5",
                                                        .Color = 0xFFE9A8,
                                                        .Location = Point{300, 300},
                                                        .Gfx = PlainTheme::Picture(PlainTheme::Sign::EGG),
                                                        .GroupId = "food"});
    }));
  }
  void Draw() override {
    fGround->setWidth(width());
    fGround->setHeight(height());
  }

 private:
  const std::string fName;
  const uint32_t fColour;
  Ref<platform::Quad> fGround;
};

class Application : public Desktop {
 public:
  Application() { fSCTFont = "Body"; }

 protected:
  void InitComplete() override {
    const Ref<ScreenNavigator> navigator = Make<ScreenNavigator>();
    const std::pair<const char*, uint32_t> rooms[] = {
        {"nest", 0x7A5C3B}, {"meadow", 0x3B7A57}, {"lake", 0x3B5C7A}};
    for (size_t i = 0; i < std::size(rooms); ++i) {
      const auto& [name, colour] = rooms[i];
      const Ref<DisplayObject> room = Make<Chamber>(name, colour);
      navigator->AddScreen(name, ScreenNavigatorItem(room).On(&Chamber::OnNext, rooms[(i + 1) % 3].first));
    }
    navigator->Transition = [](const Ref<DisplayObject>&, const Ref<DisplayObject>& next,
                               std::function<void()> done) {
      next->setAlpha(0);
      platform::Tween::Start(0.3)
          ->move(next, &DisplayObject::alpha, &DisplayObject::setAlpha, 1)
          ->onComplete = done;
    };
    AddUI(navigator);
    navigator->ShowDefaultScreen();
    SetMouseCursor(PlainTheme::Picture(PlainTheme::Sign::EGG, 0xFFC145));
  }
};

SCENE(desktop) {
  PlainTheme::Start();
  if (const Ref<Desktop> former = Desktop::Instance()) former->dispose();  // there is only one
  root.addChild(Make<Application>());
}
