#include "larch/races/RaceFigures.h"

namespace larch {

using Font = LarchTheme_Font;

void RaceFigures::Initialize() {
  constexpr double kColumn = 156;
  const Font& fonts = LarchTheme::Fonts();
  const auto add = [&](int column, const char* caption, const Ref<BitmapTextFormat>& format) {
    Add(Text(fonts.OnPanel(Font::SIZE_MEDIUM, Font::ALIGN_CENTER), Lang(caption) + ":"),
        {column * kColumn, 0, kColumn});
    return Add(Text(format), {column * kColumn + 4, 26, kColumn - 8});
  };
  const auto figures = fonts.OnPanel(Font::SIZE_BIG, Font::ALIGN_CENTER);
  SetSize(Scaled(3 * kColumn), Scaled(58));
  Add(Make<NineSliceImage>(LarchTheme::BUTTON_SKIN_PINK_UP_TEXTURES), {1.5 * kColumn - 18, 20, 36, 34});
  fBoosts = add(0, "race-boosts-lb", figures);
  add(1, "race-ranking-lb", fonts.LabelMediumWhiteStrokeCenterTF)->SetText(std::to_string(fPlace));
  fTime = add(2, "race-time-bonus-lb", figures);
}

void RaceFigures::ShowBoosts(int perfect) {
  fBoosts->SetText(std::to_string(perfect) + "x " + Lang("race-perfect-lb"));
}

}  // namespace larch
