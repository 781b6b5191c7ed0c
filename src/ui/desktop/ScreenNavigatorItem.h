// One screen of a navigator: where it comes from, what is set on it, and where its events lead.
//
//   navigator->AddScreen("feed", ScreenNavigatorItem(Class<FeedScreen>(), {{"alpha", 0.9}})
//                                    .On(&FeedScreen::OnFed, "nest")
//                                    .On(&FeedScreen::OnRefused, [] { … }));
#pragma once

#include "platform/display/DisplayObject.h"

namespace ui {

using namespace util;
using platform::DisplayObject;

class ScreenNavigatorItem {
 public:
  explicit ScreenNavigatorItem(Factory screen, Bag initializer = {})  // a new screen each time
      : fFactory(std::move(screen)), fInitializer(std::move(initializer)) {}
  explicit ScreenNavigatorItem(Ref<DisplayObject> screen, Bag initializer = {})  // this one each time
      : fScreen(std::move(screen)), fInitializer(std::move(initializer)) {}

  // The action is a function, or the id of the screen that comes next.
  template <class Screen, class... Args, class Action>
  ScreenNavigatorItem& On(Signal<Args...> Screen::*event, Action action) {
    fEvents.push_back([event, action](DisplayObject& screen, const ShowScreen& show) {
      Signal<Args...>& signal = dynamic_cast<Screen&>(screen).*event;
      if constexpr (std::is_convertible_v<Action, std::string>)
        return signal.add([show, id = std::string(action)] { show(id); });
      else
        return signal.add(action);
    });
    return *this;
  }

  // For the navigator.
  using ShowScreen = std::function<void(const std::string& id)>;
  Ref<DisplayObject> GetScreen() const;
  std::vector<Connection> Connect(DisplayObject& screen, const ShowScreen& show) const;
  bool IsMadeAnew() const { return !fScreen; }

 private:
  Factory fFactory;
  Ref<DisplayObject> fScreen;
  Bag fInitializer;
  std::vector<std::function<Connection(DisplayObject&, const ShowScreen&)>> fEvents;
};

}  // namespace ui
