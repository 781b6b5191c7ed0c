#include "larch/racerules/RaceScoreData.h"

#include "larch/records/Growth.h"

namespace larch {

Bytes RaceScoreData::Of(const PlayerUnit& pet) {
  const Ref<RaceScoreData> data = Make<RaceScoreData>();
  data->UnitId = pet.UnitId;
  data->UnitLevel = pet.Level();
  data->TrainingLevel = pet.TrainingLevel();
  return data->GetBytes();
}

Ref<PlayerUnit> RaceScoreData::PetIn(const Bytes& bytes) {
  constexpr size_t kLength = 8;
  if (bytes.size() != kLength) return nullptr;
  Ref<RaceScoreData> data;
  Guard(Log::LEVEL_DEBUG, "A score without a pet, e=", [&] { data = Make<RaceScoreData>(bytes); });
  if (!data || !Unit::Get(data->UnitId) || data->UnitLevel < 1 || data->UnitLevel > Growth::HIGHEST_LEVEL)
    return nullptr;
  const Ref<PlayerUnit> pet = PlayerUnit::Create(data->UnitId, -1);
  pet->SetLevel(data->UnitLevel);
  pet->OverrideTrainingLevel(data->TrainingLevel);
  return pet;
}

}  // namespace larch
