// The frames of the atlas "ui" that stretch, for skins:
//
//   Add(Make<NineSliceImage>(LarchTheme::TEXT_INPUT_UP_TEXTURES), {12, 0, 294, 415});
//
// Icons and other frames that keep their shape are DynamicSprites.
#pragma once

#include "ui/image/NineSliceImage.h"
#include "ui/image/ThreeSliceImage.h"

namespace larch {

using namespace util;
using platform::Texture;

// What stretches of all frames whose names begin so, at the reference density.
struct NineSlices {
  Literal frames;
  platform::Rect grid;
};
struct ThreeSlices {
  Literal frames;
  double first, second;
};

// Cut once, when it is first used, and then shared.
Ref<ui::NineSliceTextures> CutNine(const std::string& frame);
Ref<ui::ThreeSliceTextures> CutThree(const std::string& frame, const std::string& direction = "horizontal");

struct NineSliceFrame {
  Literal frame;
  operator Ref<ui::NineSliceTextures>() const { return CutNine(frame); }
};
struct ThreeSliceFrame {
  Literal frame;
  operator Ref<ui::ThreeSliceTextures>() const { return CutThree(frame); }
};

struct Textures {
  // Panels. The text field's skin is also the background of most screens.
  static constexpr NineSliceFrame TEXT_INPUT_UP_TEXTURES{"text-input-up"},
      TEXT_INPUT_HOVER_TEXTURES{"text-input-hover"}, TEXT_INPUT_DISABLED_TEXTURES{"text-input-disabled"},
      FORM_BG_SCALE9{"form-bg-scale9"}, SHARE_FORM_BG{"share-form-bg"},
      RIBBON_TILE_SCALE9_RED{"ribbon-tile-scale9_red"}, CALLOUT_BLUE_BG_SKIN{"callout-background-skin"};
  static constexpr NineSliceFrame TILE_FILL_UP_BG{"tile-fill-scale9-up-bg"},
      TILE_FILL_HOVER_BG{"tile-fill-scale9-hover-bg"}, TILE_FILL_DOWN_BG{"tile-fill-scale9-down-bg"},
      TILE_FILL_DISABLED_BG{"tile-fill-scale9-disabled-bg"},
      TILE_FILL_UP_BG_64x64{"tile-fill-scale9-bg-64x64-up"},
      TILE_FILL_HOVER_BG_64x64{"tile-fill-scale9-bg-64x64-hover"},
      TILE_FILL_DOWN_BG_64x64{"tile-fill-scale9-bg-64x64-down"},
      TILE_FILL_DISABLED_BG_64x64{"tile-fill-scale9-bg-64x64-disabled"};

  // Button skins that screens show without a button, for badges and the like.
  static constexpr NineSliceFrame BUTTON_SKIN_DEFAULT_UP_TEXTURES{"button-skin-blue-up"},
      BUTTON_SKIN_DEFAULT_HOVER_TEXTURES{"button-skin-blue-hover"},
      BUTTON_SKIN_DEFAULT_DOWN_TEXTURES{"button-skin-blue-down"},
      BUTTON_SKIN_DEFAULT_SELECTED_TEXTURES{"button-skin-blue-selected"},
      BUTTON_SKIN_DEFAULT_DISABLED_TEXTURES{"button-skin-disabled"},
      BUTTON_SKIN_GREEN_UP_TEXTURES{"button-skin-green-up"},
      BUTTON_SKIN_PINK_UP_TEXTURES{"button-skin-pink-up"},
      BUTTON_SKIN_PINK_HOVER_TEXTURES{"button-skin-pink-hover"},
      BUTTON_SKIN_PINK_DOWN_TEXTURES{"button-skin-pink-down"},
      BUTTON_SKIN_PINK_SELECTED_TEXTURES{"button-skin-pink-selected"};
  static constexpr NineSliceFrame BUTTON_ROUNDED_SKIN_GREEN_UP_TEXTURES{"button-rounded-skin-green-up"},
      BUTTON_ROUNDED_22X22_SKIN_DISABLED_TEXTURES{"button-rounded-skin-22x22-disabled"},
      BUTTON_ROUNDED_22X22_SKIN_PINK_UP_TEXTURES{"button-rounded-skin-22x22-pink-up"},
      BUTTON_ROUNDED_22X22_SKIN_BLUE_UP_TEXTURES{"button-rounded-skin-22x22-blue-up"},
      BUTTON_ROUNDED_22X22_SKIN_GREEN_UP_TEXTURES{"button-rounded-skin-22x22-green-up"},
      BUTTON_ROUNDED_SKIN_32x32_BLUE_UP_TEXTURES{"button-rounded-skin-32x32-blue-up"},
      BUTTON_ROUNDED_SKIN_32x32_GREEN_UP_TEXTURES{"button-rounded-skin-32x32-green-up"},
      BUTTON_ROUNDED_SKIN_32x32_PINK_UP_TEXTURES{"button-rounded-skin-32x32-pink-up"},
      BUTTON_ROUNDED_SKIN_46x46_BLUE_UP_TEXTURES{"button-rounded-skin-46x46-blue-up"},
      BUTTON_ROUNDED_SKIN_46x46_GREEN_UP_TEXTURES{"button-rounded-skin-46x46-green-up"},
      BUTTON_ROUNDED_SKIN_46x46_PINK_UP_TEXTURES{"button-rounded-skin-46x46-pink-up"},
      BUTTON_ROUNDED_SKIN_54x54_BLUE_UP_TEXTURES{"button-rounded-skin-54x54-blue-up"},
      BUTTON_ROUNDED_SKIN_54x54_GREEN_UP_TEXTURES{"button-rounded-skin-54x54-green-up"},
      BUTTON_ROUNDED_SKIN_54x54_PINK_UP_TEXTURES{"button-rounded-skin-54x54-pink-up"};

  // Strips and bars.
  static constexpr ThreeSliceFrame VISIT_SKIN{"visit-skin"}, HEADER_PINK_IMAGE_BG{"header-pink-image-bg"},
      PROGRESS_BAR_ROUNDED_SKIN{"horizontal-rounded-progressbar-skin"},
      PROGRESS_BAR_ROUNDED_GREEN_UP_FILL{"horizontal-rounded-progressbar-green-fill-up"},
      PROGRESS_BAR_ROUNDED_PINK_UP_FILL{"horizontal-rounded-progressbar-pink-fill-up"},
      PROGRESS_BAR_ROUNDED_BIG_TRACK{"horizontal-progressbar-big-track"},
      PROGRESS_BAR_ROUNDED_BIG_FILL{"horizontal-progressbar-big-fill"};
};

}  // namespace larch
