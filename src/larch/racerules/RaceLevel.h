// A stop on the map of the races: its track, what a race costs and gives, and how far the player has come
// with it. All that changes is computed from RaceStorage whenever it is asked for.
//
//   const Ref<RaceLevel> level = RaceLevelHelper::GetLevel(1, 12);
//   if (!level->IsLocked()) Screens().ShowChoosePetToRacePopup(level);
#pragma once

#include "larch/racerules/RaceTrackSpec.h"
#include "larch/records/Places.h"

namespace larch {

struct RaceLevelRow;

class RaceLevel : public Object {
 public:
  static constexpr int TUTORIAL = -1;  // map and level of the first race
  static constexpr int MOST_STARS = 5;

  RaceLevel(int mapId, int level, const RaceLevelRow& row);

  int MapId() const { return fMapId; }
  int Level() const { return fLevel; }
  std::string Name() const;
  Places::Place MapLocation() const;  // its middle, in reference pixels
  const Ref<RaceTrackSpec>& Specs() const { return fSpecs; }
  int CheckPointUnitId() const { return fCheckPointUnitId; }  // the pet that is won there; 0 for none
  bool IsTutorial() const { return fLevel == TUTORIAL; }
  bool IsCheckPoint() const { return fCheckPointUnitId != 0; }
  int Key() const;  // of its leaderboard, too

  // ---- What the player has reached
  int CumulativeScore() const;
  int Stars() const;
  int ScoreForNextStar() const { return CalcScoreForNextStar(CumulativeScore()); }  // 0 with all stars
  int StarProgress() const { return CalcStarProgress(CumulativeScore()); }  // to the next one, in percent
  int CalcStars(int score) const;
  int CalcScoreForNextStar(int score) const;
  int CalcStarProgress(int score) const;

  bool IsLocked() const;
  int StarsInPreviousRequiredToUnlock() const;
  enum class State { NONE, LOCKED, UNLOCKED, WON, CLAIMED };
  State CheckPointState() const;  // NONE for ordinary levels

  // ---- What it costs and gives
  CResourceItem RaceCost() const;
  // For the first three places; else 0.
  int GetCoinsRewardAmount(int rank) const;
  int GetFoodRewardAmount(int rank) const;
  int GetXPRewardAmount(int rank) const;
  std::optional<CResourceItem> CalcMasteryReward(int stars) const;

 private:
  int Cost() const;
  int ScoreFor(int stars) const;

  int fMapId, fLevel, fCheckPointUnitId;
  Ref<RaceTrackSpec> fSpecs;
};
std::string ToText(const RaceLevel& level);

struct RaceLevelHelper {
  static const std::vector<Ref<RaceLevel>>& GetMap(int mapId);  // its levels in order; none for no map
  static Ref<RaceLevel> GetLevel(int mapId, int level);         // null for none
  static Ref<RaceLevel> GetTutorialLevel();                     // each time with a new track
};

}  // namespace larch
