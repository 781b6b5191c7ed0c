#include "ui/popup/PopUpManager.h"

#include "platform/display/Display.h"
#include "platform/display/Quad.h"
#include "ui/UIRequirementManager.h"
#include "ui/layout/Align.h"
#include "ui/popup/Callout.h"
#include "ui/popup/ISingleInstancePopup.h"
#include "ui/popup/Popup.h"

namespace ui {

static const Ref<platform::Stage>& TheStage() { return platform::Display::Current().stage(); }

static void Show(const Ref<DisplayObject>& object, bool isShown) {
  if (!object) return;
  object->setVisible(isShown);
  object->setTouchable(isShown);
}

static void Cover(DisplayObject& overlay) {
  overlay.setWidth(TheStage()->width());
  overlay.setHeight(TheStage()->height());
}

Ref<DisplayObject> PopUpManager::DefaultOverlayFactory() {
  const Ref<DisplayObject> overlay = Make<platform::Quad>(100, 100, 0);
  overlay->setAlpha(0);
  return overlay;
}

// ---- Opening

void PopUpManager::AddPopUp(const Ref<DisplayObject>& popup, const PopUpOptions& options) {
  if (const auto window = As<Popup>(popup)) {
    UIRequirementManager::Check(*window);
    if (const auto intercept = window->RequirementInterceptCb) return intercept();
  }
  if (IsRefused(*popup, options.Data)) return;
  const auto single = As<ISingleInstancePopup>(popup);
  if (single && ActivatePopup(single->Id(), options.Data)) return;

  popup->removeFromParent();  // it may stand elsewhere, or be open already
  Open open;
  open.popup = popup;
  if (options.IsModal) {
    open.overlay = options.OverlayFactory ? options.OverlayFactory() : S().overlayFactory();
    Cover(*open.overlay);
    TheStage()->addChild(open.overlay);
  }
  if (S().isBlocked && !As<Callout>(popup))
    for (const Ref<DisplayObject>& hidden : {popup, open.overlay}) Show(hidden, false);
  if (const auto alignable = As<IStageAlignable>(popup)) {
    open.placing = Placing::ALIGNED;
    if (options.IsCentered) {
      alignable->HorizontalAlign = Align::CENTER;
      alignable->VerticalAlign = Align::MIDDLE;
    }
  } else if (options.IsCentered) {
    open.placing = Placing::CENTERED;
  }
  open.removal =
      popup->onRemovedFromStage.add([popup = Weak<DisplayObject>(popup)] { Forget(popup.lock()); });
  S().popups.push_back(std::move(open));
  HearResize();

  const Ref<Container> parent = options.Parent ? options.Parent : Ref<Container>(TheStage());
  // What it shows may fail: the window opens all the same, and can be closed.
  Guard(Log::LEVEL_ERROR, "Failed to build a popup, e=", [&] { parent->addChild(popup); });
  const bool isUsable = Guard(Log::LEVEL_ERROR, "Failed to place a popup, e=", [&] { Place(popup); });
  if (!isUsable || !popup->parent()) return RemovePopUp(popup);  // else its overlay would lock the game
  S().onAdded.dispatch(*popup);
}

bool PopUpManager::IsRefused(DisplayObject& popup, const Var& data) {
  bool isAllowed = true;
  const auto ask = S().onBeforeAdd;  // it may be cleared by itself
  if (ask)
    Guard(Log::LEVEL_WARNING, "Failed to execute OnBeforeAdd, e=", [&] { isAllowed = ask(popup, data); });
  return !isAllowed;
}

Ref<DisplayObject> PopUpManager::ActivatePopup(const std::string& id, const Var& data) {
  for (const Ref<DisplayObject>& popup : All()) {
    const auto single = As<ISingleInstancePopup>(popup);
    if (!single || single->Id() != id) continue;
    single->Activate(data);
    return popup;
  }
  return nullptr;
}

void PopUpManager::UnblockPopups() {
  S().isBlocked = false;
  for (const Open& open : S().popups)
    for (const Ref<DisplayObject>& shown : {open.popup, open.overlay}) Show(shown, true);
}

// ---- Closing

void PopUpManager::RemovePopUp(const Ref<DisplayObject>& popup, bool dispose) {
  if (!IsPopUp(popup)) return;
  const Ref<DisplayObject> removed = popup;  // the argument may be the list's own
  removed->removeFromParent(dispose);
  Forget(removed);  // in case it stood off the stage
}

// Also called by popups that leave by themselves.
void PopUpManager::Forget(const Ref<DisplayObject>& popup) {
  Open* const open = Find(popup);
  if (!open) return;
  const Open gone = std::move(*open);
  S().popups.erase(S().popups.begin() + (open - S().popups.data()));
  if (gone.overlay) gone.overlay->dispose();
  S().onRemoved.dispatch(*popup);
}

void PopUpManager::CloseAllPopups(bool dispose) {
  for (const Ref<DisplayObject>& popup : All()) RemovePopUp(popup, dispose);
}

bool PopUpManager::CloseLastPopup() {
  for (const Ref<DisplayObject>& popup : All()) {
    if (!As<Popup>(popup)) continue;
    RemovePopUp(popup);
    return true;
  }
  return false;
}

// ---- Looking up

PopUpManager::Open* PopUpManager::Find(const Ref<DisplayObject>& popup) {
  for (Open& open : S().popups)
    if (open.popup == popup) return &open;
  return nullptr;
}

std::vector<Ref<DisplayObject>> PopUpManager::All() {
  std::vector<Ref<DisplayObject>> all;
  for (const Open& open : S().popups) all.insert(all.begin(), open.popup);
  return all;
}

Ref<DisplayObject> PopUpManager::TopWindow() {
  for (const Ref<DisplayObject>& popup : All())
    if (!As<Callout>(popup)) return popup;
  return nullptr;
}

std::vector<Ref<DisplayObject>> PopUpManager::WithContent(std::type_index type) {
  std::vector<Ref<DisplayObject>> found;
  for (const Open& open : S().popups) {
    const auto popup = As<Popup>(open.popup);
    if (popup && popup->Content() && TypeOf(*popup->Content()) == type) found.push_back(popup);
  }
  return found;
}

// ---- Places

// Controls tell their length as it was before they were scaled.
static double SeenLength(const DisplayObject& popup, Axis axis) {
  if (!dynamic_cast<const UIControl*>(&popup)) return LengthOf(popup, axis);
  return LengthOf(popup, axis) * (axis == Axis::HORIZONTAL ? popup.scaleX() : popup.scaleY());
}

void PopUpManager::CenterPopUp(DisplayObject& popup) {
  for (const Axis axis : kAxes)
    ui::Place(popup, axis, ToInt32((LengthOf(*TheStage(), axis) - SeenLength(popup, axis)) / 2));
}

// In the middle a window that is larger than the stage shows its upper left part.
static void AlignPopup(DisplayObject& popup) {
  const IStageAlignable& wish = dynamic_cast<const IStageAlignable&>(popup);
  const auto place = [&](Axis axis, const std::string& align, int gap) {
    const int free = ToInt32(LengthOf(*TheStage(), axis)) - ToInt32(SeenLength(popup, axis));
    const double part = Align::Lead(align, 1);
    ui::Place(popup, axis, part == 0 ? gap : part == 1 ? free - gap : std::max(0, free / 2 + gap));
  };
  place(Axis::HORIZONTAL, wish.HorizontalAlign, wish.HorizontalGap);
  place(Axis::VERTICAL, wish.VerticalAlign, wish.VerticalGap);
}

void PopUpManager::Place(const Ref<DisplayObject>& popup) {
  const Open* open = Find(popup);
  if (!open) return;  // what it shows has closed it
  const Placing placing = open->placing;
  if (const auto control = As<UIControl>(popup)) control->Validate();
  if (placing == Placing::CENTERED) CenterPopUp(*popup);
  if (placing == Placing::ALIGNED) AlignPopup(*popup);
}

void PopUpManager::HearResize() {
  if (S().resize.IsConnected()) return;
  S().resize = TheStage()->onResize.add([] {
    for (const Ref<DisplayObject>& popup : All()) {
      if (const auto control = As<UIControl>(popup)) control->Invalidate("size");  // the stage limits it
      Place(popup);
    }
    for (const Open& open : S().popups)
      if (open.overlay)
        Guard(Log::LEVEL_WARNING, "Failed to resize Popup Overlay, e=", [&] { Cover(*open.overlay); });
  });
}

}  // namespace ui
