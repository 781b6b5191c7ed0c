// What every control of the game looks like. A control is styled when it joins the stage, by its class and
// its style name:
//
//   Add(Make<Button>(Lang("feed-lb"), LarchTheme::BUTTON_GREEN), {410, 360, 250});
//   Add(Text(LarchTheme::Fonts().LabelMediumBlackFontMBLeftTF), {560, 8, 190});
//   Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {12, 0, 294, 415});
//
// An edition derives from it. It brings the fonts, says how the frames stretch, and adds its own looks: see
// EditionLooks.
#pragma once

#include <span>

#include "larch/theme/Icons.h"
#include "larch/theme/LarchTheme_Font.h"
#include "larch/theme/StyleNames.h"
#include "larch/theme/Textures.h"
#include "platform/display/Stage.h"
#include "ui/AddedWatcher.h"
#include "ui/button/Button.h"
#include "ui/popup/Popup.h"

namespace larch {

using ui::AddedWatcher, ui::Button, ui::DisplayObject, ui::NineSliceImage, ui::ThreeSliceImage, ui::UIControl;

struct ButtonLook;
struct EditionLooks;

class LarchTheme : public AddedWatcher, public StyleNames, public Icons, public Textures {
 public:
  explicit LarchTheme(const Ref<platform::Stage>& stage) : AddedWatcher(stage), fStage(stage) {}
  void Construct() override;

  static const Ref<LarchTheme>& Instance();
  static const LarchTheme_Font& Fonts();

  // Everything that joins the stage, with all that it holds: children first, each after it was styled.
  static Signal<DisplayObject&>& OnObjectAdded();

  // Pictures with words on them: the frame, or the address, in the player's language.
  static std::string INDICATOR_CLICK_HERE(), ICON_PETS_BUTTON(), ICON_BUILD_BUTTON(), ICON_GAME_LOGO(),
      ICON_CRYSTAL_BADGE();
  static std::string EXPAND_GFX(), ICON_ACTION_ADD_PET_48x48(), BOOSTER_ID_7(), BOOSTER_ID_8(),
      OBJECTIVE_EXPAND_AREA();
  static std::string SHARE_FORM_GRAPHIC();

  // Pieces of frames, new ones at every call. Screens that want a framed panel take a PanelMultiSkin.
  using Piece = Ref<DisplayObject>;
  virtual Piece TileFrameBottomBackground() const = 0;
  virtual Piece TileFrameBottomCremeBackground() const = 0;
  virtual Piece TileFrameRoundBackground() const = 0;
  virtual Piece TileFrameBottomLeftBackground() const = 0;
  virtual Piece TileFrameBottomMiddleBackground() const = 0;
  virtual Piece TileFrameBottomRightBackground() const = 0;
  virtual Piece TileFrameBottomLeftCremeBackground() const = 0;
  virtual Piece TileFrameBottomMiddleCremeBackground() const = 0;
  virtual Piece TileFrameBottomRightCremeBackground() const = 0;
  virtual Piece HeaderCoinBackground() const = 0;
  virtual Piece HeaderCashBackground() const = 0;
  virtual Piece HeaderFoodBackground() const = 0;
  virtual Piece HeaderCrystalBackground() const = 0;
  virtual Piece FooterStorageBtnBackground() const = 0;
  virtual NineSliceFrame FriendsListBackground() const = 0;
  virtual NineSliceFrame TileBackground() const = 0;
  virtual std::string DefaultIconRaceMapButton() const = 0;  // "" for none
  virtual bool HasPaleWindows() const { return true; }

  // New skins: a frame as it is, one that is stretched by its nine slices, and nothing to see.
  static Piece Picture(const std::string& frame);
  static Piece Sliced(const std::string& frame) { return Make<NineSliceImage>(CutNine(frame)); }
  static Piece Invisible(double size);

  // How a frame stretches, at this screen's density.
  const NineSlices& NineSlicesOf(std::string_view frame) const;
  const ThreeSlices& ThreeSlicesOf(std::string_view frame) const;

 protected:
  virtual uint32_t BACKGROUND_COLOR() const = 0;
  virtual uint32_t INPUT_COLOR() const = 0;  // of what is typed
  virtual Literal TAB_COLOR() const = 0;     // of the words on tabs that aren't chosen
  virtual Ref<LarchTheme_Font> MakeFonts() const = 0;
  virtual std::string Localised(const std::string& pictureId) const { return pictureId; }
  virtual void Initialize();  // sets all looks; an edition goes on from there

  void AddObject(DisplayObject& added) override;

  static void AddFaces(const std::string& edition);  // the fonts in its folder
  static void Dress(Button& button, const ButtonLook& look);
  void Add(const EditionLooks& looks);

  // For the screens above the theme: looks of their classes, by their names without a namespace. They run one
  // after the other.
  template <class T, class F>
  void StyleClass(const std::string& name, F initializer) {
    fClasses[name].push_back([initializer](DisplayObject& target) { initializer(dynamic_cast<T&>(target)); });
  }

  void Stretches(std::span<const NineSlices> frames) { fNineSlices.push_back(frames); }
  void Stretches(std::span<const ThreeSlices> frames) { fThreeSlices.push_back(frames); }

 private:
  void StyleButtons();
  void StyleTexts();
  void StyleBars();
  void StyleWindows();
  void StyleLists();
  void StyleFriendPicker();
  void StyleTiles();
  void WriteLabels();
  void StyleByClass(DisplayObject& added);

  const Ref<platform::Stage> fStage;
  Ref<LarchTheme_Font> fFonts;
  std::map<std::string, std::vector<Initializer>> fClasses;
  std::vector<std::span<const NineSlices>> fNineSlices;
  std::vector<std::span<const ThreeSlices>> fThreeSlices;
};

inline int Scaled(double length) { return core::SystemCore::Scaled(length); }  // in pixels

}  // namespace larch
