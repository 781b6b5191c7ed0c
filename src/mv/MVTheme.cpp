#include "mv/MVTheme.h"

#include "larch/theme/EditionLooks.h"
#include "mv/MVTheme_Font.h"
#include "ui/ProgressBar.h"

namespace mv {

using larch::ButtonLook, larch::EditionLooks, larch::NineSlices, larch::StyleNames, larch::ThreeSlices;

Ref<larch::LarchTheme_Font> MVTheme::MakeFonts() const {
  AddFaces("mv");
  return Make<MVTheme_Font>();
}

// The first that fits counts.
constexpr NineSlices kNineSlices[] = {{"form-bg-scale9", {19, 20, 21, 215}},
                                      {"text-input-dark", {24, 20, 8, 8}},
                                      {"button-rounded-skin-22x22-", {9, 12, 40, 8}},
                                      {"button-rounded-skin-32x32-", {8, 12, 48, 10}},
                                      {"button-rounded-skin-46x46-", {15, 15, 65, 16}},
                                      {"button-rounded-skin-54x54-", {15, 18, 82, 18}},
                                      {"button-rounded-skin-", {15, 18, 82, 36}},
                                      {"tile-fill-scale9-bg-64x64-", {25, 25, 10, 10}},
                                      {"tile-fill-scale9-", {54, 38, 10, 10}},
                                      {"ribbon-tile-scale9_red", {12, 8, 6, 2}}};
constexpr ThreeSlices kThreeSlices[] = {{"header-pink-image-bg", 0, 308},
                                        {"horizontal-progressbar-big-", 4, 5},
                                        {"horizontal-rounded-progressbar-bg", 5, 2},
                                        {"horizontal-rounded-progressbar-", 1, 2},
                                        {"resources-bg-", 40, 34}};

constexpr EditionLooks::Room kRooms[] = {{StyleNames::BUTTON_GREEN, 7, 6},
                                         {StyleNames::BUTTON_PINK, 7},
                                         {StyleNames::BUTTON_ROUNDED_GREEN, 26},
                                         {StyleNames::BUTTON_ROUNDED_22x22_PINK, 5},
                                         {StyleNames::BUTTON_ROUNDED_22x22_BLUE, 5},
                                         {StyleNames::BUTTON_ROUNDED_22x22_GREEN, 5},
                                         {StyleNames::BUTTON_ROUNDED_32x32_BLUE, 8},
                                         {StyleNames::BUTTON_ROUNDED_32x32_GREEN, 8},
                                         {StyleNames::BUTTON_ROUNDED_32x32_PINK, 8},
                                         {StyleNames::BUTTON_ROUNDED_46x46_BLUE, 15},
                                         {StyleNames::BUTTON_ROUNDED_46x46_GREEN, 15},
                                         {StyleNames::BUTTON_ROUNDED_46x46_PINK, 15},
                                         {StyleNames::BUTTON_ROUNDED_54x54_BLUE, 18},
                                         {StyleNames::BUTTON_ROUNDED_54x54_GREEN, 18},
                                         {StyleNames::BUTTON_ROUNDED_54x54_PINK, 18}};

constexpr ButtonLook::Shape Glossy(double width, double height, Literal disabled) {
  return {.width = width,
          .height = height,
          .whenFull = ButtonLook::Shape::KEEPS_SIZE,
          .vertical = "",
          .isSliced = false,
          .disabled = disabled};
}
constexpr ButtonLook::Shape kSmall = Glossy(35, 32, "button-glossy-small-disabled"),
                            kLarge = Glossy(56, 51, "button-glossy-disabled"),
                            kGreen = Glossy(55, 50, "button-glossy-green-up");
constexpr ButtonLook::Shape kRectangle{.top = 5, .disabled = "button-skin-disabled", .selected = "selected"};
constexpr ButtonLook kButtons[] = {
    {MVTheme::BUTTON_RECTANGLE, "button-skin-*", kRectangle},
    {MVTheme::BUTTON_GLOSSY_BLUE, "button-glossy-blue-*", kLarge},
    {MVTheme::BUTTON_GLOSSY_GREEN, "button-glossy-green-*", kGreen},
    {MVTheme::BUTTON_GLOSSY_ORANGE, "button-glossy-orange-*", kLarge},
    {MVTheme::BUTTON_GLOSSY_SMALL_BLUE, "button-glossy-small-blue-*", kSmall},
    {MVTheme::BUTTON_GLOSSY_SMALL_GREEN, "button-glossy-small-green-*", kSmall},
    {MVTheme::BUTTON_GLOSSY_SMALL_ORANGE, "button-glossy-small-orange-*", kSmall},
    {MVTheme::BUTTON_GLOSSY_SMALL_PURPLE, "button-glossy-small-purple-*", kSmall},
};
constexpr EditionLooks::Borrowed kBorrowed[] = {
    {StyleNames::BUTTON_HEADER_COIN, MVTheme::BUTTON_GLOSSY_SMALL_ORANGE},
    {StyleNames::BUTTON_HEADER_CASH, MVTheme::BUTTON_GLOSSY_SMALL_GREEN},
    {StyleNames::BUTTON_HEADER_FOOD, MVTheme::BUTTON_GLOSSY_SMALL_BLUE},
    {StyleNames::BUTTON_HEADER_CRYSTAL, MVTheme::BUTTON_GLOSSY_SMALL_PURPLE},
    {StyleNames::BUTTON_FOOTER_BUILD, MVTheme::BUTTON_GLOSSY_BLUE},
    {StyleNames::BUTTON_FOOTER_UNITS, MVTheme::BUTTON_GLOSSY_GREEN},
    {StyleNames::BUTTON_FOOTER_STORAGE, MVTheme::BUTTON_GLOSSY_ORANGE},
    {StyleNames::BUTTON_FOOTER_COLLECTION, MVTheme::BUTTON_RECTANGLE},
    {StyleNames::BUTTON_FEED_SCREEN, StyleNames::BUTTON_ROUNDED_GREEN}};
static const EditionLooks kLooks{kRooms, kBorrowed, kButtons, "button-skin-*"};

void MVTheme::Initialize() {
  Stretches(kNineSlices);
  Stretches(kThreeSlices);
  LarchTheme::Initialize();
  Add(kLooks);
  const double rim = core::SystemCore::Scaled(3);  // of their letters
  for (const EditionLooks::Room& room : kRooms)
    Refine<ui::Button>(room.name, [rim](ui::Button& button) {
      button.SetPaddingLeft(rim);
      button.SetPaddingRight(rim);
    });
  Refine<ui::ProgressBar>(PBAR_HEADER, [](ui::ProgressBar& bar) {
    for (const auto& [frame, width, set] :
         {std::tuple("horizontal-rounded-progressbar-bg", 12, &ui::ProgressBar::SetBackgroundSkin),
          std::tuple("horizontal-rounded-progressbar-pink-fill-up", 21, &ui::ProgressBar::SetFillSkin)}) {
      const Piece skin = Make<larch::ThreeSliceImage>(larch::CutThree(frame));
      ui::Place(*skin, {NAN, NAN, double(width), 32});
      (bar.*set)(skin);
    }
  });
}

}  // namespace mv
