#include "larch/hud/Options.h"

#include "assets/DynamicSprite.h"
#include "larch/player/IScreens.h"
#include "larch/theme/LarchTheme.h"
#include "larch/world/Cosmos.h"
#include "platform/native/NativeStage.h"
#include "ui/FullScreenManager.h"

namespace larch {

using assets::DynamicSprite;
using platform::NativeStage;
using ui::CheckBox, ui::FullScreenManager;

constexpr int64_t kRefusal = 1000;  // ms, by which a page has said no

void Options::Construct() {
  UIControl::Construct();
  SetSize(32, 32);
  Keep(FullScreenManager::OnChanged().add([this] { SwitchFullScreen(); }));
  Keep(NativeStage::Current()->onResize.add([this] { FollowWindow(); }));
}

template <class T>
Ref<T> Options::AddSquare(Literal icon, double x) {  // beside the first one, to the left
  const Ref<T> button = Add(Make<T>("", LarchTheme::BUTTON_DEFAULT), {x, 0, 32, 32});
  button->SetIcon(ui::Look::DEFAULT, DynamicSprite::Get("ui", icon));
  button->SetIconPosition(Button::ICON_POSITION_TOP);
  button->SetPaddingTop(Scaled(3));
  button->SetPaddingBottom(Scaled(3));
  return button;
}

void Options::Initialize() {
  const Ref<Button> options = AddSquare<Button>(LarchTheme::ICON_SETTINGS, 0);
  options->SetHelperId("corner-options");
  Keep(options->OnRelease.add([] { Screens().ShowOptionsScreen(); }));

  const bool canFillScreen = NativeStage::Current()->window().canFillScreen();
  const double zoom = canFillScreen ? -64 : -32;
  const Ref<Button> zoomIn = AddSquare<Button>(LarchTheme::ICON_ZOOM_IN, zoom);
  Keep(zoomIn->OnRelease.add([] { Cosmos::Instance()->ZoomIn(); }));
  const Ref<Button> zoomOut = AddSquare<Button>(LarchTheme::ICON_ZOOM_OUT, zoom - 32);
  Keep(zoomOut->OnRelease.add([] { Cosmos::Instance()->ZoomOut(); }));

  if (!canFillScreen) return;  // inside another page, which doesn't allow it
  fFullScreen = AddSquare<CheckBox>(LarchTheme::ICON_FULLSCREEN, -32);
  fFullScreen->SetHelperId("corner-full-screen");
  fFullScreen->SetIcon(ui::Look::DEFAULT_SELECTED, DynamicSprite::Get("ui", LarchTheme::ICON_MINIMIZE));
  FullScreenManager::RegisterButtonForFullScreen(
      fFullScreen, [] { FullScreenManager::SetFullScreen(!FullScreenManager::FullScreen()); });
}

void Options::SwitchFullScreen() {
  Guard(Log::LEVEL_WARNING, "failed to set fullscreen, e=", [] {
    NativeStage::Current()->window().setFullScreen(FullScreenManager::FullScreen());
  });
  FollowWindow();
  platform::Runtime::Current().setTimeout(kRefusal, WhileAlive(this, [this] { FollowWindow(); }));
}

void Options::FollowWindow() {
  const bool isFull = NativeStage::Current()->window().isFullScreen();
  FullScreenManager::SetFullScreen(isFull);
  if (fFullScreen) fFullScreen->SetIsSelected(isFull);
}

}  // namespace larch
