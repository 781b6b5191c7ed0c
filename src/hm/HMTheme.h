// Hollowmere's look: round, bright and friendly.
#pragma once

#include "larch/theme/LarchTheme.h"

namespace hm {

using namespace util;

class HMTheme : public larch::LarchTheme {
 public:
  using LarchTheme::LarchTheme;

  // Frames of the atlas "ui" that only this edition has. The feed button's text lies over it, in its size.
  static std::string BUTTON_FEED_TEXT();
  static constexpr Literal BUTTON_CIRCLED_54x54_SKIN = "button-circled-54x54-skin";

  Piece TileFrameBottomBackground() const override { return Sliced("tile-frame-scale9-bg"); }
  Piece TileFrameBottomCremeBackground() const override { return Sliced("tile-frame-scale9-bg-creme"); }
  Piece TileFrameRoundBackground() const override { return Sliced("tile-frame-scale9-round-bg"); }
  Piece TileFrameBottomLeftBackground() const override { return Picture("tile-frame-bottom-left-bg"); }
  Piece TileFrameBottomMiddleBackground() const override { return Tiled("tile-frame-bottom-mid-bg"); }
  Piece TileFrameBottomRightBackground() const override { return Picture("tile-frame-bottom-right-bg"); }
  Piece TileFrameBottomLeftCremeBackground() const override {
    return Picture("tile-frame-bottom-left-bg-creme");
  }
  Piece TileFrameBottomMiddleCremeBackground() const override {
    return Tiled("tile-frame-bottom-mid-bg-creme");
  }
  Piece TileFrameBottomRightCremeBackground() const override {
    return Picture("tile-frame-bottom-right-bg-creme");
  }
  Piece HeaderCoinBackground() const override { return Counter(); }
  Piece HeaderCashBackground() const override { return Counter(); }
  Piece HeaderFoodBackground() const override { return Counter(); }
  Piece HeaderCrystalBackground() const override { return Counter(); }
  Piece FooterStorageBtnBackground() const override { return Counter(); }
  larch::NineSliceFrame FriendsListBackground() const override { return BUTTON_SKIN_DEFAULT_UP_TEXTURES; }
  larch::NineSliceFrame TileBackground() const override { return TEXT_INPUT_UP_TEXTURES; }
  std::string DefaultIconRaceMapButton() const override { return "icon-race-map-button"; }

 protected:
  uint32_t BACKGROUND_COLOR() const override { return 0xFF8040; }
  uint32_t INPUT_COLOR() const override { return 0x4F3F02; }
  Literal TAB_COLOR() const override { return larch::LarchTheme_Font::COLOR_DARK_BLUE; }
  Ref<larch::LarchTheme_Font> MakeFonts() const override;
  std::string Localised(const std::string& pictureId) const override;  // the words on them are the player's
  void Initialize() override;

 private:
  static Piece Tiled(const std::string& frame);
  static Piece Counter() { return Make<larch::NineSliceImage>(TEXT_INPUT_UP_TEXTURES); }
};

}  // namespace hm
