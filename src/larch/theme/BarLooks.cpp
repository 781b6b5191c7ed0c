// Text fields and bars.
#include "larch/theme/LarchTheme.h"
#include "ui/ProgressBar.h"
#include "ui/list/List.h"
#include "ui/scroll/ScrollBar.h"
#include "ui/text/TextInput.h"

namespace larch {

using ui::Axis, ui::Look, ui::PropertyBag, ui::ScrollBar;

static Ref<ThreeSliceImage> Bar(const std::string& frame, double width = NAN, double height = NAN,
                                const std::string& direction = "horizontal") {
  const Ref<ThreeSliceImage> bar = Make<ThreeSliceImage>(CutThree(frame, direction));
  ui::Place(*bar, {NAN, NAN, width, height});
  return bar;
}

void LarchTheme::StyleTexts() {
  SetInitializerForClass<ui::TextInput>([](ui::TextInput& input) {
    input.SetBackgroundSkin(Make<NineSliceImage>(TEXT_INPUT_UP_TEXTURES));
    input.SetBackgroundFocusedSkin(Make<NineSliceImage>(TEXT_INPUT_HOVER_TEXTURES));
    input.SetBackgroundDisabledSkin(Make<NineSliceImage>(TEXT_INPUT_DISABLED_TEXTURES));
    input.SetMinWidth(Scaled(8));
    input.SetMinHeight(Scaled(8));
    const double upright = core::SystemCore::IsMobile() ? 0 : Scaled(1), side = Scaled(2);
    input.SetPaddings(upright, side, upright, side);
  });
}

struct ProgressLook {
  Literal name, track;
  double trackWidth, trackHeight;
  Literal fill;
  double fillWidth = NAN;
};
constexpr Literal kGroove = "horizontal-rounded-progressbar-skin",
                  kGreen = "horizontal-rounded-progressbar-green-fill-up";
constexpr ProgressLook kProgressLooks[] = {
    {"", kGroove, 18, 13, "horizontal-rounded-progressbar-pink-fill-up"},
    {StyleNames::PBAR_ROUNDED_GREEN, kGroove, 18, 13, kGreen},
    {StyleNames::PBAR_HEADER, kGroove, 18, 13, kGreen},
    {StyleNames::PBAR_ROUNDED_GREEN_BIG, "horizontal-progressbar-big-track", 53, 52,
     "horizontal-progressbar-big-fill", 57},
};

// The frames are those of the horizontal bar, cut along the bar that they are for.
static void Dress(const Ref<PropertyBag>& part, const std::string& frames, const std::string& direction,
                  double width = NAN, double height = NAN) {
  constexpr std::pair<Look, Literal> looks[] = {
      {Look::DEFAULT, "up"}, {Look::HOVER, "hover"}, {Look::DOWN, "down"}};
  for (const auto& [look, state] : looks)
    part->Set(&Button::SetSkin, look, Bar(frames + "-pink-" + state + "-skin", width, height, direction));
}

static void StyleScrollBar(ScrollBar& bar) {
  const std::string direction = bar.Direction() == Axis::HORIZONTAL ? "horizontal" : "vertical";
  const Ref<PropertyBag> ends[] = {bar.DecrementButtonProperties(), bar.IncrementButtonProperties()};
  for (const Ref<PropertyBag>& end : ends) {
    Dress(end, "horizontal-scroll-bar-step-button", direction);
    end->Set(&Button::SetSkin, Look::DISABLED,
             Bar("horizontal-scroll-bar-step-button-disabled-skin", NAN, NAN, direction));
    const std::string side = end == ends[0] ? "decrement" : "increment";
    end->Set(&Button::SetIcon, Look::DEFAULT,
             LarchTheme::Picture(direction + "-scroll-bar-" + side + "-button-icon"));
  }
  Dress(bar.ThumbProperties(), "horizontal-scroll-bar-thumb", direction, 12, 13);
  bar.MinimumTrackProperties()->Set(&Button::SetSkin, Look::DEFAULT,
                                    Bar(direction + "-scroll-bar-min-track-skin", NAN, NAN, direction));
}

void LarchTheme::StyleBars() {
  for (const ProgressLook& look : kProgressLooks)
    SetInitializerForClass<ui::ProgressBar>(
        [&look](ui::ProgressBar& bar) {
          bar.SetBackgroundSkin(Bar(look.track, look.trackWidth, look.trackHeight));
          bar.SetFillSkin(Bar(look.fill, look.fillWidth));
        },
        look.name);

  // The bar itself says what its parts look like.
  SetInitializerForClass<ScrollBar>(StyleScrollBar);
  for (const char* part : {"thumb", "decrement-button", "increment-button", "minimum-track", "maximum-track"})
    SetInitializerForClass<Button>([](Button&) {}, std::string("warren-scroll-bar-") + part);
  SetInitializerForClass<ui::Scroller>([](ui::Scroller& scroller) {
    scroller.SetScrollBarFactory([](Axis axis) { return Make<ScrollBar>(axis); });
    const bool hasMouse = !core::SystemCore::IsMobile();
    scroller.SetInteractionMode(hasMouse ? "mouse" : "touch");
    if (hasMouse) scroller.SetScrollBarDisplayMode("fixed");
  });
}

}  // namespace larch
