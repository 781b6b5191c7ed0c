#include "larch/races/RaceScenery.h"

#include "assets/DynamicSprite.h"
#include "base/RNG.h"
#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "larch/records/ContentUrl.h"
#include "larch/records/GameSettings.h"
#include "platform/display/Quad.h"
#include "ui/At.h"

namespace larch {

using base::RNG, base::Strings;
using platform::Quad, platform::Sprite;
using ui::Add;

constexpr Literal kElements = "!r/elements";
constexpr double kTile = RaceTrackSpec::TILE_WIDTH, kGround = 320;

std::string RaceScenery::CoreUrl() { return ContentUrl(base::LocalizationManager::GetGfxId("!r/race-core")); }
std::vector<std::string> RaceScenery::PictureUrls() { return {CoreUrl(), ContentUrl(kElements)}; }

static Ref<assets::DynamicSprite> Put(Sprite& layer, const std::string& url, const std::string& frame,
                                      double x, double y) {
  return Add(layer, Make<assets::DynamicSprite>(url, frame), {x, y});
}

void RaceScenery::Construct() {
  constexpr size_t kLanes = 9;
  Sprite::Construct();
  fSky = Add(*this, Make<Sprite>());
  fField = Add(*this, Make<Sprite>());
  AddStands(double(fTrack->Tiles().size()) * kTile);
  for (size_t i = 0; i < kLanes; i++) fLanes.push_back(Make<Sprite>());
  AddGround();
  for (size_t i = 0; i < kLanes; i++)
    Add(*fField, fLanes[i], {0, Settings().RaceLane + Settings().RaceLanes * double(i) / kLanes});
}

void RaceScenery::AddStands(double width) {
  constexpr double kPiece = 760, kWidest = 2000;
  for (double x = 0; x < width / 4 + kWidest; x += kPiece) Put(*fSky, CoreUrl(), "bg-sky", x, 0);
  for (double x = 0; x < width; x += kPiece) Put(*fField, CoreUrl(), "bottom", x, kGround + 260);
  for (double x = 0; x < width;) {
    const int kind = RNG::GetRandomInt(1, 5);  // crowds, and trees between them
    Put(*fField, CoreUrl(), Strings::Format("spectators-{0:00}", kind), x, 0);
    x += kind % 2 ? 362 : 138;
  }
}

void RaceScenery::AddGround() {
  const std::vector<int>& tiles = fTrack->Tiles();
  for (size_t i = 0; i < tiles.size(); i++) {
    Put(*fField, ContentUrl(kElements), Strings::Format("{0:00}-ground", tiles[i]), double(i) * kTile,
        kGround);
    if (tiles[i] != 0 && Settings().HasPropsInRaces) AddProps(tiles[i], double(i) * kTile);
  }
  for (size_t i = 1; i < tiles.size(); i++) {
    if (tiles[i - 1] == tiles[i]) continue;
    Put(*fField, ContentUrl(kElements), Strings::Format("{0:00}-edge", tiles[i - 1]), double(i) * kTile,
        kGround);
    if (tiles[i - 1] == 0 || tiles[i] == 0)
      Put(*fField, CoreUrl(), "finish-line", double(i) * kTile, kGround);
  }
  for (const int tile : fTrack->Boosts())
    Put(*fField, CoreUrl(), "speed-up-line", (tile + 1) * kTile, kGround)
        ->SetHelperId("race-booster-line-" + std::to_string(tile));
}

void RaceScenery::AddProps(int element, double x) {
  for (int count = RNG::GetRandomInt(3, 8); count > 0; count--) {
    const int lane = 2 * RNG::GetRandomInt(0, 4) + 1, prop = RNG::GetRandomInt(1, 5);
    Put(*fLanes[size_t(lane)], ContentUrl(kElements), Strings::Format("{0:00}-prop-{1:00}", element, prop),
        x + RNG::GetRandomInt(0, 192), -34);
  }
}

void RaceScenery::ShowInFront(const std::vector<size_t>& lanes) {
  for (const Ref<Sprite>& lane : fLanes) fField->addChild(lane);
  for (const size_t lane : lanes) fField->addChild(fLanes.at(lane));
}

void RaceScenery::LookAt(int way) {
  fField->setX(-core::SystemCore::Scaled(way));
  fSky->setX(-core::SystemCore::Scaled(way / 4));
}

}  // namespace larch
