#include "larch/world/FavoriteAtHome.h"

#include "core/SystemCore.h"
#include "larch/data/Building.h"
#include "larch/data/GameSettings.h"
#include "larch/world/Land.h"
#include "larch/world/PetAnimations.h"

namespace larch {

constexpr int kView = 1, kPetSize = 3, kCarSize = 2;  // of its pictures
constexpr int kFeet = 8;  // they stand an eighth of the picture above its lower edge

static std::string Picture(const PlayerUnit& favorite) {
  if (!Settings().GameHollowmere) return favorite.GetGfxUrl(kView, kCarSize);
  return favorite.GetGfxUrl(core::SystemCore::IsMobile() ? Settings().UnitViewIcon : kView, kPetSize);
}

FavoriteAtHome::FavoriteAtHome(const PlayerUnit& favorite, const Building& garden)
    : IsoDisplay(Picture(favorite), ""), fGround(garden.IsoColumns * SCALED_CELL_SIZE()) {}

void FavoriteAtHome::Construct() {
  IsoDisplay::Construct();
  SetFPS(6);
  SetIsMirrored(true);
  Settings().GameHollowmere ? PetBlink(RefTo(this)) : UnitRotate(RefTo(this));
}

void FavoriteAtHome::DoOnRender() {
  IsoDisplay::DoOnRender();
  const double width = texture()->width(), height = texture()->height();
  SetOffset({-width / 2, SCALED_CELL_SIZE() - fGround / 2. - height + height / kFeet});
}

}  // namespace larch
