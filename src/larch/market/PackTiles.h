// Tiles that no shop shows yet: a pack with a button of its own, the pack that covers what a player lacks,
// and what a favourite pet could wear.
//
//   Fill(*list, {MarketItem::Of(pack)});  // of AdjustResourceTileRenderers
#pragma once

#include "larch/market/MarketItem.h"
#include "larch/rules/Effects.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class AdjustResourceTileRenderer : public TileOf<MarketItem> {
 protected:
  void Initialize() override;
  void Render(MarketItem& pack) override;

 private:
  Ref<DynamicSprite> fPicture;
  Ref<Label> fAmount;
  Ref<Button> fBuy;
};

struct Shortfall : Object {
  explicit Shortfall(CResourceItem missing) : Missing(std::move(missing)) {}
  const CResourceItem Missing;  // coins, gems or food
};
class NotEnoughResourcesTileRenderer : public TileOf<Shortfall> {
 protected:
  void Initialize() override;
  void Render(Shortfall& shortfall) override;

 private:
  Ref<DynamicSprite> fIcon;
  Ref<Label> fText;
  Ref<Button> fBuy;
};

struct Wearable : Object {
  explicit Wearable(Effects effect) : Effect(std::move(effect)) {}
  const Effects Effect;
};
// They are not for sale yet: the tick is all that a choice does.
class SpecialEffectsTileRenderer : public TileOf<Wearable> {
 protected:
  void Initialize() override;
  void Render(Wearable& wearable) override;

 private:
  Ref<DynamicSprite> fPicture;
  Ref<Label> fName;
  Ref<Button> fChoose;
  Ref<DisplayObject> fTick;
};

}  // namespace larch
