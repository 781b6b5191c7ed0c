#include "larch/races/MiniMap.h"

#include "assets/DynamicSprite.h"
#include "base/text/Strings.h"
#include "larch/records/ContentUrl.h"
#include "ui/At.h"

namespace larch {

using platform::Sprite;

void MiniMap::Construct() {
  constexpr double kTile = 12;
  Sprite::Construct();
  const auto put = [this](int element, const char* kind, double x) {
    ui::Add(*this,
            Make<assets::DynamicSprite>(ContentUrl("!r/element-icons"),
                                        base::Strings::Format("{0:0000}", element) + kind),
            {x, 0});
  };
  const std::vector<int>& tiles = fTrack->Tiles();
  double x = 0;
  for (size_t i = RaceTrackSpec::BEFORE; i < tiles.size() && tiles[i] != 0; i++, x += kTile) {
    put(tiles[i], "g", x);
    if (tiles[i - 1] != tiles[i]) put(tiles[i - 1], "e", x);
  }
}

}  // namespace larch
