#include "ui/desktop/ScreenNavigator.h"

#include "platform/display/Stage.h"
#include "ui/popup/Screen.h"

namespace ui {

Ref<DisplayObject> ScreenNavigatorItem::GetScreen() const {
  const Ref<DisplayObject> screen = fScreen    ? fScreen
                                    : fFactory ? As<DisplayObject>(fFactory.make())
                                               : nullptr;
  if (!screen) throw std::logic_error("ScreenNavigatorItem \"screen\" must be a Class or a display object.");
  SetProperties(*screen, fInitializer);
  return screen;
}

std::vector<Connection> ScreenNavigatorItem::Connect(DisplayObject& screen, const ShowScreen& show) const {
  std::vector<Connection> connections;
  for (const auto& connect : fEvents) connections.push_back(connect(screen, show));
  return connections;
}

void ScreenNavigator::Construct() {
  UIControl::Construct();
  Keep(onAddedToStage.add([this] { fResize = stage()->onResize.add([this] { Invalidate("size"); }); }));
  Keep(onRemovedFromStage.add([this] { fResize = {}; }));
}

void ScreenNavigator::DoDispose() {
  UIControl::DoDispose();
  fActive = {};
  fFormer = {};
  fScreens.clear();
  Transition = nullptr;
  OnChange.removeAll();
  OnClear.removeAll();
}

// ---- The screens

void ScreenNavigator::AddScreen(const std::string& id, const ScreenNavigatorItem& item) {
  if (!fScreens.emplace(id, item).second)
    throw std::logic_error("Screen with id '" + id +
                           "' already defined. Cannot add two screens with the same id.");
  if (DefaultScreenID.empty()) DefaultScreenID = id;
}

void ScreenNavigator::RemoveScreen(const std::string& id) {
  if (fScreens.erase(id) == 0)
    throw std::logic_error("Screen '" + id + "' cannot be removed because it has not been added.");
}

Ref<DisplayObject> ScreenNavigator::ShowDefaultScreen() {
  if (DefaultScreenID.empty())
    throw std::logic_error("Cannot show default screen because the default screen ID has not been defined.");
  return ShowScreen(DefaultScreenID);
}

Ref<DisplayObject> ScreenNavigator::ShowScreen(const std::string& id) {
  const auto found = fScreens.find(id);
  if (found == fScreens.end())
    throw std::logic_error("Screen with id '" + id + "' cannot be shown because it has not been defined.");
  if (id == fActive.id) return fActive.screen;
  if (fIsInTransition) {
    fWish = [this, id] { ShowScreen(id); };
    return nullptr;
  }
  const ScreenNavigatorItem item = found->second;  // what it sets off may remove the entry
  const Ref<DisplayObject> screen = item.GetScreen();
  screen->setX(fOffset.x);
  screen->setY(fOffset.y);
  addChild(screen);
  const auto show = WhileAlive(this, [this](const std::string& next) { ShowScreen(next); });
  Shown next = {id, screen, item.IsMadeAnew(), item.Connect(*screen, show)};
  BeginTransition(std::move(next));
  OnChange.dispatch(*this);
  return screen;
}

void ScreenNavigator::ClearScreen() {
  if (fIsInTransition) {
    fWish = [this] { ClearScreen(); };
    return;
  }
  if (fActive.screen) BeginTransition({});
  OnClear.dispatch(*this);
}

void ScreenNavigator::BeginTransition(Shown next) {
  fFormer = std::exchange(fActive, std::move(next));
  fFormer.events.clear();
  fIsInTransition = true;
  Invalidate("selected");
  if (const auto screen = As<Screen>(fActive.screen))
    Guard(Log::LEVEL_ERROR, "Failed to activate a screen, e=", [&] { screen->Activate(); });
  const std::function<void()> done = WhileAlive(this, [this] { EndTransition(); });
  if (Transition)
    Transition(fFormer.screen, fActive.screen, done);
  else
    done();
}

void ScreenNavigator::EndTransition() {
  if (!std::exchange(fIsInTransition, false)) return;
  const Shown former = std::exchange(fFormer, {});
  if (former.screen) former.screen->removeFromParent(former.isOurs);
  if (const std::function<void()> wish = std::exchange(fWish, nullptr)) wish();
}

// ---- Drawing

void ScreenNavigator::Draw() {
  SetSizeInternal(stage()->width(), stage()->height(), false);
  fBackground.Fill();
  if (const Ref<DisplayObject>& screen = fActive.screen) {
    screen->setX(fOffset.x);
    screen->setY(fOffset.y);
    screen->setWidth(width() - fOffset.x);
    screen->setHeight(height() - fOffset.y);
  }
  setClipRect(fClipContent ? std::optional(Rect{0, 0, width(), height()}) : std::nullopt);
}

}  // namespace ui
