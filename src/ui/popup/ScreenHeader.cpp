#include "ui/popup/ScreenHeader.h"

#include "ui/layout/Align.h"
#include "ui/text/BitmapTextRenderer.h"

namespace ui {

constexpr Literal kItemName = "qelt-header-item";

void ScreenHeader::SetTitleFactory(TextRendererFactory factory) {
  fTitleFactory = std::move(factory);
  Invalidate("textRenderer");
}

void ScreenHeader::SetItems(Items& slot, const Items& items) {
  if (slot == items) return;
  for (const Ref<DisplayObject>& former : std::exchange(slot, items)) {
    if (const auto control = As<UIControl>(former)) control->NamesList().Remove(kItemName);
    removeChild(former);
  }
  Invalidate("items");
}

void ScreenHeader::Draw() {
  if (IsInvalid("textRenderer")) CreateTitle();
  fTitleText->SetText(fTitle);
  if (IsInvalid("textRenderer") || IsInvalid("styles")) fTitleProperties.CopyTo(*fTitleText);
  if (IsInvalid("items")) {
    for (const Items* side : {&fLeft, &fRight}) {
      for (const Ref<DisplayObject>& item : *side) {
        if (const auto control = As<UIControl>(item)) control->NamesList().Add(kItemName);
        addChild(item);
      }
    }
  }
  AutoSizeIfNeeded();
  fBackground.Fill();
  LayoutItems(fLeft, Align::LEFT);
  LayoutItems(fRight, Align::RIGHT);
  FitTitle();
  LayoutTitle();
}

void ScreenHeader::CreateTitle() {
  if (fTitleText) fTitleText->dispose();
  fTitleText = fTitleFactory ? fTitleFactory() : DefaultTextRendererFactory()();
  fTitleText->NamesList().Add("qelt-header-title");
  fTitleText->setTouchable(false);
  addChild(fTitleText);
}

void ScreenHeader::AutoSizeIfNeeded() {
  fTitleText->Validate();
  double width = fTitleText->width(), height = fTitleText->height();
  for (const Items* side : {&fLeft, &fRight}) {
    for (const Ref<DisplayObject>& item : *side) {
      const PerAxis<double> size = MeasuredSize(*item);
      width += size.horizontal + fGap;
      height = std::max(height, size.vertical);
    }
  }
  SetSizeInternal(std::fmax(width + PaddingsAlong(Axis::HORIZONTAL), fBackground.OwnSize().horizontal),
                  std::fmax(height + PaddingsAlong(Axis::VERTICAL), fBackground.OwnSize().vertical), false);
}

// One side's, as a block; they begin at the left where there is no room for them.
void ScreenHeader::LayoutItems(const Items& items, Literal align) {
  double length = -fGap;
  for (const Ref<DisplayObject>& item : items) length += item->width() + fGap;
  const double freeRoom = std::max(0.0, width() - PaddingsAlong(Axis::HORIZONTAL) - length);
  double at = PaddingLeft() + Align::Lead(align, freeRoom);
  for (const Ref<DisplayObject>& item : items) {
    item->setX(ToInt32(at));
    item->setY(ToInt32(PaddingTop() + Align::Lead(fVerticalAlign, height() - PaddingsAlong(Axis::VERTICAL) -
                                                                      item->height())));
    at += item->width() + fGap;
  }
}

// A title that would lie under what stands beside it is written smaller.
void ScreenHeader::FitTitle() {
  const auto title = As<BitmapTextRenderer>(fTitleText);
  if (!title || !title->TF() || std::isnan(ExplicitWidth())) return;
  double side = 0;
  for (const Items* items : {&fLeft, &fRight})
    for (const Ref<DisplayObject>& item : *items) side = std::max(side, item->width() + fGap);
  const double room = width() - PaddingsAlong(Axis::HORIZONTAL) - 2 * side;
  title->SetExplicitSize({});
  const double text = title->MeasureText().x;
  const int least = LeastFontSize();
  if (text > room) title->SetExplicitSize(std::max(ToInt32(title->TF()->Size * room / text), least));
  title->Validate();
}

void ScreenHeader::LayoutTitle() {
  const Literal align = fTitleAlign == TITLE_ALIGN_PREFER_LEFT && fLeft.empty()     ? Align::LEFT
                        : fTitleAlign == TITLE_ALIGN_PREFER_RIGHT && fRight.empty() ? Align::RIGHT
                                                                                    : Align::CENTER;
  fTitleText->setX(Aligned(Axis::HORIZONTAL, align, width() - fTitleText->width()));
  fTitleText->setY(Aligned(Axis::VERTICAL, fVerticalAlign, height() - fTitleText->height()));
}

const Properties& ScreenHeader::Table() const {
  using H = ScreenHeader;
  static const Properties t =
      Extend(Padded::Extended(UIControl::Table()),
             {Prop("Title", &H::Title, &H::SetTitle), Prop("TitleAlign", &H::TitleAlign, &H::SetTitleAlign),
              Prop("VerticalAlign", &H::VerticalAlign, &H::SetVerticalAlign),
              Prop("Gap", &H::Gap, &H::SetGap), Prop("LeftItems", &H::LeftItems, &H::SetLeftItems),
              Prop("RightItems", &H::RightItems, &H::SetRightItems),
              Prop("BackgroundSkin", &H::BackgroundSkin, &H::SetBackgroundSkin),
              Prop("BackgroundDisabledSkin", &H::BackgroundDisabledSkin, &H::SetBackgroundDisabledSkin)});
  return t;
}

}  // namespace ui
