// Which pet ran for a score. It travels with it through the leaderboards of the service.
#pragma once

#include "larch/player/PlayerUnit.h"

namespace larch {

struct RaceScoreData : base::Record<RaceScoreData> {
  using Record::Record;
  int32_t UnitId = 0, UnitLevel = 0, TrainingLevel = 0;

  static Bytes Of(const PlayerUnit& pet);
  // From whatever others have sent: null when that is no pet of this game.
  static Ref<PlayerUnit> PetIn(const Bytes& bytes);

  template <class IO>
  void Fields(IO& io) {
    io.Version(6, 1);
    io.Int(UnitId, 32);
    io.Int(UnitLevel, 6);
    io.Int(TrainingLevel, 6);
  }
};

}  // namespace larch
