#include "ui/desktop/Desktop.h"

#include "platform/display/Display.h"
#include "platform/display/Touch.h"
#include "platform/native/NativeStage.h"

namespace ui {

using platform::NativeStage, platform::TouchEvent, platform::TouchPhase;

void Desktop::Construct() {
  const Ref<Desktop> other = Instance();
  if (other && !other->isDisposed()) throw std::logic_error("Desktop may only be initialized once");
  S().instance = RefTo(this);
  Sprite::Construct();
  setX(SystemCore::Margin());
  fStart = onAddedToStage.addOnce([this] { Start(); });
}

void Desktop::DoDispose() {
  ClearMouseCursor();
  if (fRisingTexts) fRisingTexts->dispose();
  Sprite::DoDispose();
}

Point Desktop::MOUSE_POINT() { return NativeStage::Current()->pointer(); }
Point Desktop::SCREEN_CENTER() {
  return {NativeStage::Current()->width() / 2, NativeStage::Current()->height() / 2};
}

void Desktop::ClosePopup(const Ref<DisplayObject>& popup) {
  if (const auto window = As<Popup>(popup)) window->Close();
}

void Desktop::Start() {
  fResize = stage()->onResize.add([this] {
    Guard(Log::LEVEL_WARNING, "$OnStageResized failed to execute, e=", [this] { DoOnStageResized(); });
    Guard(Log::LEVEL_WARNING, "Dispatched on OnStageResized failed, e=", [] { OnStageResized().dispatch(); });
  });
  Guard(Log::LEVEL_FATAL, "Failed to Initialize Layers, e=", [this] {
    for (Ref<Sprite>* layer : {&fContent, &fUI, &fOverlay}) addChild(*layer = Make<Sprite>());
    stage()->addChild(fRisingTexts = Make<Sprite>());
  });
  Guard(Log::LEVEL_ERROR, "$OnLayersInit caused an error=", [this] { DoOnLayersInit(); });
  Guard(Log::LEVEL_ERROR,
        "Failed to Initialize SCT, e=", [this] { fScrollingCombatText = Make<SCT>(fRisingTexts, fSCTFont); });
  Guard(Log::LEVEL_FATAL, "Failed to Initialize Forms, e=", [this] { fForms.emplace(fModalOverlayFactory); });
  Guard(Log::LEVEL_ERROR, "Failed to dispatch OnInit for Desktop, e=", [this] { DispatchInit(); });
  Guard(Log::LEVEL_ERROR, "Failed to InitComplete, e=", [this] { InitComplete(); });
  Guard(Log::LEVEL_ERROR, "Failed to PostInit, e=", [this] { PostInit(); });
}

// ---- The pointer

void Desktop::SetMouseCursor(const Ref<DisplayObject>& cursor) {
  ClearMouseCursor();
  fCursor = cursor;
  cursor->setTouchable(false);
  MoveCursor(platform::Display::Current().toStage(MOUSE_POINT()));
  fHover = stage()->onTouch.add([this](TouchEvent& event) {
    if (const platform::Touch* touch = event.touchOn(*stage(), TouchPhase::HOVER)) MoveCursor(touch->now);
  });
}

void Desktop::ClearMouseCursor() {
  fHover = {};
  if (const Ref<DisplayObject> former = std::exchange(fCursor, nullptr)) former->dispose();
}

void Desktop::MoveCursor(const Point& to) {
  fCursor->setX(to.x + SystemCore::Scaled(4));
  fCursor->setY(to.y + SystemCore::Scaled(20));
  stage()->addChild(fCursor);  // above what came since
}

}  // namespace ui
