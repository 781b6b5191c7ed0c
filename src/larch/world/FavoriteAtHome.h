// The player's favourite, large in the middle of its garden. What it does there is the edition's, see
// MakeFavorite in GameSettings.
#pragma once

#include "iso/IsoDisplay.h"

namespace larch {

struct Building;

class FavoriteAtHome : public iso::IsoDisplay {
 public:
  // `width` is that of the picture in the world; 0 leaves it as it comes.
  FavoriteAtHome(const std::string& pictureUrl, const Building& garden, double width = 0);
  void Construct() override;

 protected:
  void DoOnRender() override;

 private:
  const int fGround;  // the height of the garden's ground in the picture
  const double fWidth;
};

}  // namespace larch
