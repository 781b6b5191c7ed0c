// A player who sees the game's windows and presses what is in them, though no machine draws them.
//
//   ScreenPlayer player(at);
//   player.Do([&] { larch::Screens().ShowFeedPopup(pet); });
//   player.Press("Sell");
#pragma once

#include "apps/Package.h"
#include "platform/display/Display.h"
#include "tests/scenes/game/Hollowmere.h"
#include "tests/support/GamePlayer.h"
#include "ui/button/Button.h"
#include "ui/popup/PopUpManager.h"
#include "ui/text/Label.h"

template <class Player>
class OnScreen : public Player {
 public:
  using Player::Do, Player::Player, Player::Wait;
  void Look() {  // once the game has begun
    Do([] {
      OpenPackage("");
      platform::Display::Current().start({0, 0, 1000, 700}, [] { return util::Make<platform::Sprite>(); });
    });
    Wait(20);
    Do(Hollowmere::StartLook);
  }
  ~OnScreen() {
    Do([] { ui::PopUpManager::CloseAllPopups(); });
  }

  // The topmost button with this caption or helper id. False when there is none to press.
  bool Press(const std::string& what) {
    const std::optional<platform::Point> place = Find(what);
    if (place) Tap(*place);
    return place.has_value();
  }
  std::optional<platform::Point> Find(const std::string& what) {
    std::optional<platform::Point> middle;
    ForEach<ui::Button>([&](const ui::Button& each) {
      if (!each.IsEnabled() || (each.Caption() != what && each.HelperId() != what)) return;
      const platform::Rect place = each.getBounds(nullptr);
      middle = {place.x + place.width / 2, place.y + place.height / 2};
    });
    return middle;
  }
  void Tap(const platform::Point& at) {
    const auto touch = [&](auto change) {
      this->Do([&] { (platform::Display::Current().touches()->*change)(platform::Touches::kMouse, at); });
    };
    touch(&platform::Touches::move);
    touch(&platform::Touches::press);
    Wait(20);
    touch(&platform::Touches::release);
    Wait(20);
  }

  std::string Reads() {  // all that is written in the windows, in one line
    std::string texts = " ";
    ForEach<ui::BitmapTextRenderer>([&](const ui::BitmapTextRenderer& each) { texts += each.Text() + " "; });
    return texts;
  }

 private:
  // All of this class that can be seen, from the bottom.
  template <class T, class Visit>
  void ForEach(const Visit& visit) {
    Do([&] { Walk<T>(*platform::Display::Current().stage(), visit); });
  }
  template <class T, class Visit>
  static void Walk(const platform::DisplayObject& object, const Visit& visit) {
    if (!object.visible()) return;
    if (const auto found = dynamic_cast<const T*>(&object)) visit(*found);
    if (const auto container = dynamic_cast<const platform::Container*>(&object))
      for (const auto& child : container->children()) Walk<T>(*child, visit);
  }
};

class ScreenPlayer : public OnScreen<GamePlayer> {
 public:
  explicit ScreenPlayer(const GameServer& at, int64_t player = 1001) : OnScreen(at, player) { Look(); }
};
