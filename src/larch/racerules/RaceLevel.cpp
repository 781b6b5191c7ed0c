#include "larch/racerules/RaceLevel.h"

#include "base/text/LocalizationManager.h"
#include "larch/player/PlayerResources.h"
#include "larch/player/PlayerUnits.h"
#include "larch/racerules/RaceLevelRows.h"
#include "larch/racerules/RaceStorage.h"
#include "larch/records/CResource.h"

namespace larch {

using base::Lang;

constexpr int kGroup = 11;                                  // levels, of which the last is a checkpoint
constexpr int kShares[] = {0, 10, 25, 45, 70, 100};         // percent of all points, by stars
constexpr double kPlaces[] = {0, 1, 0.8, 0.6};              // of coins and food, by rank
constexpr double kExperience[] = {0, 0.01, 0.0075, 0.005};  // of what the player's level takes

RaceLevel::RaceLevel(int mapId, int level, const RaceLevelRow& row)
    : fMapId(mapId),
      fLevel(level),
      fCheckPointUnitId(row.pet),
      fSpecs(Make<RaceTrackSpec>(row.elements, row.budget, row.raceType)) {}

std::string RaceLevel::Name() const {
  if (IsTutorial()) return Lang("tutorial-lb");
  if (!IsCheckPoint()) return std::to_string(fLevel - fLevel / kGroup);
  if (fLevel == int(RaceLevelRows().size())) return Lang("race-golden-cup-lb");
  return Lang("race-check-point-lb") + " " + std::to_string(fLevel / kGroup);
}
Places::Place RaceLevel::MapLocation() const {
  const std::vector<Places::Place>* places = Places::Shared().Find(Places::RACE_MAP, fMapId);
  return places ? places->at(size_t(fLevel - 1)) : Places::Place();
}
int RaceLevel::Key() const { return RaceStorage::GetKey(fMapId, fLevel); }
std::string ToText(const RaceLevel& level) {
  return "RaceLevel Level=" + std::to_string(level.Level()) + " " + ToText(*level.Specs());
}

// ---- What the player has reached

int RaceLevel::CumulativeScore() const {
  return IsTutorial() ? 0 : RaceStorage::Instance()->GetLevelScore(fMapId, fLevel);
}
int RaceLevel::Stars() const {
  constexpr int kWon = 1000;  // a checkpoint counts its first places
  if (IsCheckPoint()) return CumulativeScore() >= kWon ? MOST_STARS : 0;
  return CalcStars(CumulativeScore());
}
int RaceLevel::ScoreFor(int stars) const { return (300000 + 10000 * fLevel) / 100 * kShares[stars]; }
int RaceLevel::CalcStars(int score) const {
  int stars = 0;
  while (stars < MOST_STARS && score >= ScoreFor(stars + 1)) stars++;
  return stars;
}
int RaceLevel::CalcScoreForNextStar(int score) const {
  const int stars = CalcStars(score);
  return stars == MOST_STARS ? 0 : ScoreFor(stars + 1) - score;
}
int RaceLevel::CalcStarProgress(int score) const {
  const int stars = CalcStars(score);
  if (stars == MOST_STARS) return 100;
  const int from = ScoreFor(stars);
  return ToInt32(100. * (score - from) / (ScoreFor(stars + 1) - from));
}

int RaceLevel::StarsInPreviousRequiredToUnlock() const { return fLevel < 12 ? 1 : fLevel < 33 ? 2 : 3; }
bool RaceLevel::IsLocked() const {
  const Ref<RaceLevel> previous = IsTutorial() ? nullptr : RaceLevelHelper::GetLevel(fMapId, fLevel - 1);
  return previous && previous->Stars() < StarsInPreviousRequiredToUnlock();
}
RaceLevel::State RaceLevel::CheckPointState() const {
  if (!IsCheckPoint()) return State::NONE;
  if (IsLocked()) return State::LOCKED;
  if (Stars() < MOST_STARS) return State::UNLOCKED;
  return PlayerUnits::Instance()->OwnsUnit(fCheckPointUnitId) ? State::CLAIMED : State::WON;
}

// ---- What it costs and gives

int RaceLevel::Cost() const { return 2000 + 500 * (fLevel - 1); }
CResourceItem RaceLevel::RaceCost() const { return {CResource::COINS, -Cost()}; }

static double ShareOf(const double (&shares)[4], int rank) {
  return rank >= 1 && rank <= 3 ? shares[rank] : 0;
}
int RaceLevel::GetCoinsRewardAmount(int rank) const {
  return ToInt32((rank == 1 ? 2 : ShareOf(kPlaces, rank)) * Cost());
}
int RaceLevel::GetFoodRewardAmount(int rank) const {
  return ToInt32(ShareOf(kPlaces, rank) * (100 + Cost() / 10));
}
int RaceLevel::GetXPRewardAmount(int rank) const {
  constexpr int kMost = 20000;
  return std::min(kMost,
                  ToInt32(ShareOf(kExperience, rank) * PlayerResources::Instance()->TotalXPForNextLevel()));
}
std::optional<CResourceItem> RaceLevel::CalcMasteryReward(int stars) const {
  constexpr int kTwoGemsFrom = 81;
  switch (stars) {
    case 1: return CResourceItem{CResource::COINS, 2 * GetCoinsRewardAmount(1)};
    case 2: return CResourceItem{CResource::FOOD, 2 * GetFoodRewardAmount(1)};
    case 3: return CResourceItem{CResource::XP, 3 * GetXPRewardAmount(1)};
    case 4: return CResourceItem{CResource::FOOD, 5 * GetFoodRewardAmount(1)};
    case 5: return CResourceItem{CResource::CASH, fLevel < kTwoGemsFrom ? 1 : 2};
    default: return std::nullopt;
  }
}

// ---- The table

namespace {
struct Map {
  std::vector<Ref<RaceLevel>> levels;
  Map() {
    for (const RaceLevelRow& row : RaceLevelRows())
      levels.push_back(Make<RaceLevel>(1, int(levels.size()) + 1, row));
  }
};
}  // namespace

const std::vector<Ref<RaceLevel>>& RaceLevelHelper::GetMap(int mapId) {
  static const std::vector<Ref<RaceLevel>> none;
  if (mapId == RaceLevel::TUTORIAL) throw std::invalid_argument("MapId cannot be -1");
  return mapId == 1 ? Context::Of<Map>().levels : none;
}
Ref<RaceLevel> RaceLevelHelper::GetLevel(int mapId, int level) {
  const std::vector<Ref<RaceLevel>>& levels = GetMap(mapId);
  return level >= 1 && level <= int(levels.size()) ? levels[size_t(level - 1)] : nullptr;
}
Ref<RaceLevel> RaceLevelHelper::GetTutorialLevel() {
  return Make<RaceLevel>(RaceLevel::TUTORIAL, RaceLevel::TUTORIAL, RaceLevelRow{{4, 2}, 100, 3});
}

}  // namespace larch
