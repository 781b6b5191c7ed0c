#include "larch/world/FavoriteAtHome.h"

#include "core/SystemCore.h"
#include "larch/data/Building.h"
#include "larch/data/GameSettings.h"
#include "larch/world/Land.h"
#include "larch/world/PetAnimations.h"

namespace larch {

namespace {

// Its pictures, and how far above their lower edge it stands, as a part of their height.
struct Look {
  int view, size;
  double scale, feet;
};
Look LookOfFavorite() {
  if (!Settings().GameHollowmere) return {1, 2, 1, 0.125};
  if (core::SystemCore::IsMobile())
    return {Settings().UnitViewIcon, 3, 0.5, 0.03};  // which fills its picture
  return {1, 3, 1, 0.03};
}

std::string Picture(const PlayerUnit& favorite) {
  const Look look = LookOfFavorite();
  return favorite.GetGfxUrl(look.view, look.size);
}

}  // namespace

FavoriteAtHome::FavoriteAtHome(const PlayerUnit& favorite, const Building& garden)
    : IsoDisplay(Picture(favorite), ""), fGround(garden.IsoColumns * SCALED_CELL_SIZE()) {}

void FavoriteAtHome::Construct() {
  IsoDisplay::Construct();
  SetFPS(6);
  SetScale(LookOfFavorite().scale);
  SetIsMirrored(true);
  Settings().GameHollowmere ? PetBlink(RefTo(this)) : UnitRotate(RefTo(this));
}

void FavoriteAtHome::DoOnRender() {
  IsoDisplay::DoOnRender();
  const Look look = LookOfFavorite();
  const double width = look.scale * texture()->width(), height = look.scale * texture()->height();
  SetOffset({-width / 2, SCALED_CELL_SIZE() - fGround / 2. - height * (1 - look.feet)});
}

}  // namespace larch
