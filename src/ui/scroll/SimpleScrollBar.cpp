#include "ui/scroll/SimpleScrollBar.h"

namespace ui {

using platform::Touch, platform::TouchEvent, platform::TouchPhase;

void SimpleScrollBar::Construct() {
  UIControl::Construct();
  Keep(onRemovedFromStage.add([this] {
    fTouchId = -1;
    fIsDragging = false;
    StopRepeating();
  }));
  Keep(fRepeat.onTick.add([this] {
    constexpr int kFirstRepeat = 5;  // a short press is one step
    if (fRepeat.count() >= kFirstRepeat) fRepeated();
  }));
}

void SimpleScrollBar::Initialize() {
  fTrack = Make<platform::Quad>(10, 10);
  fTrack->setAlpha(0);
  addChild(fTrack);
  WhileHeld(fTrack, [this] { TurnPage(); });
  AddThumb("qelt-simple-scroll-bar-thumb");
}

Ref<Button> SimpleScrollBar::AddPart(const std::string& styleName) {
  const Ref<Button> part = Make<Button>();
  part->NamesList().Add(styleName);
  addChild(part);
  return part;
}

void SimpleScrollBar::AddThumb(const std::string& styleName) {
  fThumb = AddPart(styleName);
  fThumb->KeepDownStateOnRollOut = true;
  fThumb->Keep(fThumb->onTouch.add(WhileAlive(this, [this](TouchEvent& event) { HearThumb(event); })));
}

void SimpleScrollBar::SetValue(double value) {
  if (ClampToRange) value = Inside(value);
  if (fValue == value) return;
  fValue = value;
  Invalidate("data");
  if (LiveDragging || !fIsDragging) OnChange.dispatch(*this);
}

// ---- Looks

void SimpleScrollBar::Draw() {
  if (IsInvalid("styles")) fThumbProperties.CopyTo(*fThumb);
  if (IsInvalid("state")) fThumb->SetIsEnabled(IsEnabled());
  if (std::isnan(fFirstThumb.horizontal)) {
    fThumb->Validate();
    fFirstThumb = {fThumb->width(), fThumb->height()};
  }
  const PerAxis<double> size = NaturalSize();
  SetSizeInternal(size.horizontal, size.vertical, false);
  PlaceThumb();
  PlaceTracks();
}

PerAxis<double> SimpleScrollBar::NaturalSize() const {
  return {fFirstThumb.horizontal + PaddingsAlong(Axis::HORIZONTAL),
          fFirstThumb.vertical + PaddingsAlong(Axis::VERTICAL)};
}

void SimpleScrollBar::PlaceTracks() {
  for (const Axis axis : kAxes) Stretch(*fTrack, axis, LengthOf(*this, axis));
}

double SimpleScrollBar::ThumbRoom() const {
  return LengthOf(*this, fAxis) - PaddingsAlong(fAxis) - StepButtons().before - StepButtons().after;
}

void SimpleScrollBar::PlaceThumb() {
  fThumb->setVisible(Range() > 0);
  if (!fThumb->visible()) return;
  const double least = fAxis == Axis::HORIZONTAL ? fThumb->MinWidth() : fThumb->MinHeight();
  const double page = fPage > 0 ? std::min(fPage, Range()) : Range();
  const double beyond = std::abs(fValue - Inside(fValue));
  const double length = RoundHalfUp(ThumbRoom() * page / (Range() + beyond + page));
  Stretch(*fThumb, fAxis, std::max(length, least > 0 ? least : fFirstThumb[fAxis]));
  Place(*fThumb, fAxis, Begin() + Travel() * (Inside(fValue) - fMinimum) / Range());

  const Axis across = Across(fAxis);
  Stretch(*fThumb, across, fFirstThumb[across]);
  Place(*fThumb, across, (LengthOf(*this, across) - fFirstThumb[across]) / 2);
}

// ---- Presses

void SimpleScrollBar::MoveTo(double value) {
  const bool isAtEnd = value <= fMinimum || value >= fMaximum;
  SetValue(Inside(Step > 0 && !isAtEnd ? RoundHalfUp(value / Step) * Step : value));
}

// One touch at a time, from its beginning on a part.
const Touch* SimpleScrollBar::Follow(const TouchEvent& event, const DisplayObject& part) {
  const Touch* begun = IsEnabled() && fTouchId < 0 ? event.touchOn(part, TouchPhase::BEGAN) : nullptr;
  if (begun) fTouchId = begun->id;
  for (const Touch& touch : event.touches()) {
    if (touch.id != fTouchId || !touch.isOn(part)) continue;
    if (touch.phase == TouchPhase::ENDED) fTouchId = -1;
    return &touch;
  }
  return nullptr;
}

void SimpleScrollBar::HearThumb(const TouchEvent& event) {
  const Touch* touch = Follow(event, *fThumb);
  if (!touch) return;
  const double at = Along(fAxis, touch->position(*this));
  if (touch->phase == TouchPhase::BEGAN) {
    fPressedAt = at;
    fValueAtPress = fValue;
    fIsDragging = true;
    OnDragStart.dispatch(*this);
  } else if (touch->phase == TouchPhase::MOVED) {
    MoveTo(fValueAtPress + ValueAlong(at - fPressedAt));
  } else if (touch->phase == TouchPhase::ENDED) {
    fIsDragging = false;
    if (!LiveDragging) OnChange.dispatch(*this);
    OnDragEnd.dispatch(*this);
  }
}

void SimpleScrollBar::WhileHeld(const Ref<DisplayObject>& part, std::function<void()> step) {
  const auto hear = [this, part = part.get(), step = std::move(step)](TouchEvent& event) {
    const Touch* touch = Follow(event, *part);
    if (touch && touch->phase == TouchPhase::BEGAN) {
      fPressedAt = Along(fAxis, touch->position(*this));
      fRepeated = step;
      if (RepeatDelay > 0) fRepeat.restart(ToInt64(RepeatDelay * 1000));
      step();
    } else if (touch && touch->phase == TouchPhase::ENDED) {
      StopRepeating();
    }
  };
  part->Keep(part->onTouch.add(WhileAlive(this, hear)));
}

void SimpleScrollBar::TurnPage() {
  const double pressed = fMinimum + ValueAlong(fPressedAt - Begin());
  MoveTo(std::clamp(pressed, fValue - fPage, fValue + fPage));
}

const Properties& SimpleScrollBar::Table() const {
  static const Properties t = Padded::Extended(UIControl::Table());
  return t;
}

}  // namespace ui
