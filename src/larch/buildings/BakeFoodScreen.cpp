#include "larch/buildings/BakeFoodScreen.h"

#include "larch/player/PlayerResources.h"

namespace larch {

namespace {

// What a tile tells of a recipe, line by line.
struct Line {
  Literal caption, icon;
  std::string (*value)(const Food& food);
};
template <int use, int resource>
std::string Amount(const Food& food) {
  return Strings::ToCoolFormat(std::abs(food.ResourceUses().AmountOf(use, resource)), 1, 900001);
}
using Use = ResourceUseType;
constexpr Line kLines[] = {
    {"time-lb", LarchTheme::ICON_TIME_16x16,
     [](const Food& f) { return Strings::SecondsToLit(f.SecondsToGrow()); }},
    {"price-lb", LarchTheme::ICON_COIN_16x16, Amount<Use::BUY_COST, CResource::COINS>},
    {"xp-lb", LarchTheme::ICON_XP_16x16, Amount<Use::ORDER_REWARD, CResource::XP>},
    {"bake-collect-lb", LarchTheme::ICON_FOOD_16x16, Amount<Use::ORDER_REWARD, CResource::FOOD>}};

bool MayBake(const Food& food) { return PlayerResources::Instance()->Level() >= food.LevelRequired; }

double TileHeight() { return SystemCore::IsMobile() ? 140 : 150; }

}  // namespace

class BakeFoodTileRenderer : public TileOf<Food> {
 protected:
  void Initialize() override {
    const LarchTheme_Font& fonts = LarchTheme::Fonts();
    SetSize(Scaled(231), Scaled(TileHeight()));
    Add(Make<PanelMultiSkin>(), {0, 0, 231, TileHeight()});
    Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {6, 6, 219, TileHeight() - 42});
    fTitle = Add(Text(fonts.LabelMediumRedFontHCenterTF), {6, 8, 219});
    fIcon = Add(Make<DynamicSprite>(), {14, 34, 64, 64});
    double y = 32;
    for (const Line& line : kLines) {
      Add(Text(fonts.LabelSmallRedFontHRightTF, Lang(std::string(line.caption)) + ":"), {74, y, 58, 18});
      fValues.push_back(Add(Text(fonts.LabelSmallRedFontHRightTF), {133, y, 64, 18}));
      Add(DynamicSprite::Get("ui", std::string(line.icon)), {200, y, 16, 16});
      y += 18;
    }
    fBake = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_22x22_GREEN), {66, TileHeight() - 34, 100});
  }

  void Render(Food& food) override {
    SetHelperId("bake-food-screen-food-tile-" + std::to_string(Index()));
    fTitle->SetText(food.Title());
    fIcon->Set("food", food.GetIconUrl());
    for (size_t i = 0; i < fValues.size(); ++i) fValues[i]->SetText(kLines[i].value(food));
    fBake->SetCaption(MayBake(food) ? Lang("bake-lb")
                                    : Lang("level-lb") + " " + std::to_string(food.LevelRequired));
    fBake->SetIsEnabled(MayBake(food));
  }

 private:
  Ref<Label> fTitle;
  Ref<DynamicSprite> fIcon;
  std::vector<Ref<Label>> fValues;
  Ref<Button> fBake;
};

int BakeFoodScreen::Rows(const UniverseObject& bakery) {
  const int level = bakery.BuildingRef()->LevelRequired;
  return level < 1 || level >= 18 ? 3 : level >= 8 ? 2 : 1;
}

void BakeFoodScreen::Initialize() {
  const int rows = Rows(*fBakery);
  const double row = TileHeight() + 12;
  SetSize(Scaled(740), Scaled(rows * row));
  fFoods = Add(TileList<BakeFoodTileRenderer>(12), {12, 6, 717, rows * row - 12});
  if (SystemCore::IsMobile())
    fFoods->ScrollerProperties()->Set(&ui::Scroller::SetScrollPolicy, ui::Axis::VERTICAL, "off");
  Fill(*fFoods, Food::All());
  Keep(fFoods->OnChange.add([this] {
    const Ref<Food> food = As<Food>(fFoods->SelectedItem());
    if (!food) return;
    if (!MayBake(*food)) return fFoods->SetSelectedIndex(-1);
    SelectedFood = food;
    Close();
  }));
}

}  // namespace larch
