#include "ui/popup/Callout.h"

#include "platform/Runtime.h"
#include "platform/display/Touch.h"
#include "platform/native/NativeStage.h"

namespace ui {

using platform::Key, platform::KeyEvent, platform::NativeStage, platform::Runtime;
using platform::Touch, platform::TouchEvent, platform::TouchPhase;

struct Callout::Placement {
  Literal direction;
  Axis axis;
  bool isBefore;  // the origin, on that axis
  Side arrow;
};
constexpr Callout::Placement Callout::kPlacements[] = {
    {DIRECTION_UP, Axis::VERTICAL, true, Side::BOTTOM},
    {DIRECTION_DOWN, Axis::VERTICAL, false, Side::TOP},
    {DIRECTION_RIGHT, Axis::HORIZONTAL, false, Side::LEFT},
    {DIRECTION_LEFT, Axis::HORIZONTAL, true, Side::RIGHT},
};

namespace {
struct Statics {
  std::function<Ref<Callout>()> factory = [] { return Make<Callout>(); };
  OverlayMaker overlayFactory = PopUpManager::DefaultOverlayFactory;
  StageMargins margins;
};
}  // namespace
std::function<Ref<Callout>()>& Callout::CalloutFactory() { return Context::Of<Statics>().factory; }
OverlayMaker& Callout::CalloutOverlayFactory() { return Context::Of<Statics>().overlayFactory; }
StageMargins& Callout::StagePadding() { return Context::Of<Statics>().margins; }

Ref<Callout> Callout::Show(const Ref<DisplayObject>& content, const Ref<DisplayObject>& origin,
                           const CalloutOptions& options) {
  if (!origin->isOnStage()) throw std::invalid_argument("Callout origin must be added to the stage.");
  const auto bounds = [weak = Weak<DisplayObject>(origin)]() -> std::optional<Rect> {
    const Ref<DisplayObject> present = weak.lock();
    if (!present || !present->isOnStage()) return std::nullopt;
    return present->getBounds(nullptr);
  };
  return ShowFromBounds(content, bounds, options);
}

Ref<Callout> Callout::ShowFromBounds(const Ref<DisplayObject>& content, Bounds bounds,
                                     const CalloutOptions& options) {
  const Ref<Callout> callout = options.Factory ? options.Factory() : CalloutFactory()();
  callout->SetContent(content);
  callout->fOrigin = std::move(bounds);
  callout->fDirection = options.Direction;
  PopUpManager::AddPopUp(callout, {.IsModal = options.IsModal,
                                   .IsCentered = false,
                                   .OverlayFactory = CalloutOverlayFactory(),
                                   .Parent = options.Parent});
  if (callout->isOnStage()) callout->Follow();  // it may have been refused
  return callout;
}

void Callout::Close() {
  if (!parent() || std::exchange(fIsClosing, true)) return;
  Guard(Log::LEVEL_ERROR, "Failed to tell of a closing callout, e=", [this] { OnClose.dispatch(*this); });
  removeFromParent(true);
}

void Callout::DoDispose() {
  UIControl::DoDispose();
  OnClose.removeAll();
}

// ---- Parts

void Callout::SetContent(const Ref<DisplayObject>& content) {
  if (fContent == content) return;
  if (fContent) fContent->dispose();
  fContent = content;
  if (content) addChild(content);
  fContentSize = {NAN, NAN};
  Invalidate("data");
}

void Callout::SetArrowSkin(Side side, const Ref<DisplayObject>& skin) {
  Ref<DisplayObject>& slot = fArrows[size_t(side)].skin;
  if (slot == skin) return;
  removeChild(std::exchange(slot, skin));
  if (skin) addChildAt(skin, numChildren() - (fContent ? 1 : 0));
  Invalidate("styles");
}

// ---- Place

static double Begin(const Rect& rect, Axis axis) { return axis == Axis::HORIZONTAL ? rect.x : rect.y; }
static double Length(const Rect& rect, Axis axis) {
  return axis == Axis::HORIZONTAL ? rect.width : rect.height;
}

double Callout::RoomAt(const Placement& placement, const Rect& origin) {
  const Axis axis = placement.axis;
  Change(fSide, placement.arrow);
  Validate();
  const double length = LengthOf(*this, axis);
  return placement.isBefore ? Begin(origin, axis) - length
                            : LengthOf(*stage(), axis) - Begin(origin, axis) - Length(origin, axis) - length;
}

const Callout::Placement& Callout::Choose(const Rect& origin) {
  for (const Placement& placement : kPlacements)
    if (placement.direction == fDirection) return placement;
  for (const Placement& placement : kPlacements) {
    const double margin =
        placement.isBefore ? StagePadding().Before(placement.axis) : StagePadding().After(placement.axis);
    if (RoomAt(placement, origin) >= margin) return placement;
  }
  // Where the least of it is beyond the stage, below rather than above.
  const Placement* best = &kPlacements[1];
  for (const int other : {0, 2, 3})
    if (RoomAt(kPlacements[other], origin) > RoomAt(*best, origin)) best = &kPlacements[other];
  return *best;
}

void Callout::Follow() {
  const std::optional<Rect> origin = fOrigin();
  if (!origin) return Close();
  Validate();
  if (fIsPlaced && *origin == fLastOrigin) return;

  const auto& [direction, along, isBefore, arrow] = Choose(*origin);
  Change(fSide, arrow);
  Validate();
  const Axis across = Across(along);
  const double wanted = Begin(*origin, across) + (Length(*origin, across) - LengthOf(*this, across)) / 2;
  const double last = LengthOf(*stage(), across) - LengthOf(*this, across) - StagePadding().After(across);
  const double inside = std::max(StagePadding().Before(across), std::min(last, wanted));
  Change(fArrowOffset, wanted - inside);
  PerAxis<double> at;
  at[along] = Begin(*origin, along) + (isBefore ? -LengthOf(*this, along) : Length(*origin, along));
  at[across] = inside;
  const Point place = parent()->globalToLocal({at.horizontal + Offset.x, at.vertical + Offset.y});
  setX(place.x);
  setY(place.y);
  fLastOrigin = *origin;
  fIsPlaced = true;
}

// ---- Touches and keys

void Callout::Initialize() {
  fTicks = Runtime::Current().onTick.add([this] {
    if (fOrigin) Follow();
  });
  fTouches = stage()->onTouch.add([this](TouchEvent& event) { HearTouch(event); });
  const auto hearKey = [this](KeyEvent& event) {
    if (event.code != Key::BACK && event.code != Key::ESCAPE) return;
    event.preventDefault();
    event.stopImmediate();
    Close();
  };
  fKeys = NativeStage::Current()->onKeyDown.add(hearKey, INT32_MAX);
  Keep(onRemovedFromStage.add([this] {
    fTicks = {};
    fTouches = {};
    fKeys = {};
  }));
}

void Callout::HearTouch(const TouchEvent& event) {
  if (IgnoreStageClicks || event.touchOn(*this)) return;
  for (const Touch& touch : event.touches()) {
    if (touch.phase == TouchPhase::BEGAN && fTouchId < 0) fTouchId = touch.id;
    if (touch.phase == TouchPhase::ENDED && touch.id == fTouchId) return Close();
  }
}

// ---- Drawing

void Callout::Draw() {
  for (size_t side = 0; side < fArrows.size(); ++side)
    if (const Ref<DisplayObject>& skin = fArrows[side].skin) skin->setVisible(side == size_t(fSide));
  if (const auto control = As<UIControl>(fContent); control && IsInvalid("state"))
    control->SetIsEnabled(IsEnabled());
  AutoSizeIfNeeded();
  Layout();
  fIsPlaced = false;
}

// Beside the bubble, none across.
double Callout::ArrowRoom(Axis axis) const {
  const auto& [skin, gap] = ShownArrow();
  return skin && axis == ArrowAxis() ? LengthOf(*skin, axis) + gap : 0;
}

void Callout::AutoSizeIfNeeded() {
  if (fContent && std::isnan(fContentSize.horizontal)) fContentSize = MeasuredSize(*fContent);
  const Ref<DisplayObject>& arrow = ShownArrow().skin;
  PerAxis<double> size;
  for (const Axis axis : kAxes) {
    const double least = arrow && axis != ArrowAxis() ? LengthOf(*arrow, axis) : 0;
    const double bubble = std::max(std::fmax(fContentSize[axis], 0), least) + PaddingsAlong(axis);
    size[axis] = std::min(std::fmax(bubble, fBackground.OwnSize()[axis]) + ArrowRoom(axis),
                          LengthOf(*stage(), axis) - StagePadding().Along(axis));
  }
  SetSizeInternal(size.horizontal, size.vertical, false);
}

void Callout::Layout() {
  const auto& [arrow, gap] = ShownArrow();
  const Ref<DisplayObject>& background = fBackground.Show();
  for (const Axis axis : kAxes) {
    const double room = ArrowRoom(axis), begin = IsArrowFirst() ? room : 0,
                 length = LengthOf(*this, axis) - room;
    if (background) {
      Place(*background, axis, begin);
      Stretch(*background, axis, length);
    }
    if (fContent) {
      Place(*fContent, axis, begin + PaddingBefore(axis));
      Stretch(*fContent, axis, length - PaddingsAlong(axis));
    }
    if (!arrow) continue;
    const double free = length - LengthOf(*arrow, axis);
    const double besides = IsArrowFirst() ? 0 : length + gap;
    const double pointing =
        std::min(free - PaddingAfter(axis), std::max(PaddingBefore(axis), fArrowOffset + free / 2));
    Place(*arrow, axis, ToInt32(axis == ArrowAxis() ? besides : pointing));
  }
}

const Properties& Callout::Table() const {
  using C = Callout;
  static const Properties t =
      [](Properties all) {
        constexpr Literal sides[] = {"Top", "Right", "Bottom", "Left"};
        for (size_t i = 0; i < std::size(sides); ++i)
          all = Extend(all, {Prop(sides[i] + "ArrowSkin", &C::ArrowSkin, &C::SetArrowSkin, Side(i)),
                             Prop(sides[i] + "ArrowGap", &C::ArrowGap, &C::SetArrowGap, Side(i))});
        return all;
      }(Extend(Padded::Extended(UIControl::Table()),
               {Prop("Content", &C::Content, &C::SetContent),
                Prop("BackgroundSkin", &C::BackgroundSkin, &C::SetBackgroundSkin)}));
  return t;
}

}  // namespace ui
