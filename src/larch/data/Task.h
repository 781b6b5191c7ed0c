// Quests, the kinds of goals they are made of, and collections of pets. What the player has done of them is a
// matter of the rules.
#pragma once

#include "larch/data/Building.h"
#include "larch/data/Unit.h"

namespace larch {

struct Objective : GameRecord<Objective, Objective_DTO> {
  using GameRecord::GameRecord;
  static constexpr int GET_UNIT = 2, BREED = 3, FEED = 4, PLACE_UNIT = 5, GROW_FOOD = 6, CLEAR = 10,
                       COLLECT_COINS = 14, BUILD = 15, EXPAND = 20, COMPLETE_BUILDING = 21, WIN_RACE = 29,
                       FINISH_RACE = 30;

  std::string Title() const { return Text("-text"); }
  std::string FlavorText() const { return Text("-text1"); }
  std::string Description() const { return Text("-desc1"); }
  std::string CompleteText() const { return Text("-complete-text"); }
  std::string IconUrl() const;  // 64 x 64; with its frame where it is one of an atlas

 private:
  std::string Text(std::string_view which) const;
};

struct Task : PricedRecord<Task, Task_DTO> {
  using PricedRecord::PricedRecord;

  Ref<Objective> ObjectiveRef() const { return Objective::Get(ObjectiveId); }
  // Null for no condition.
  Ref<Unit> Unit1Ref() const { return Find<Unit>(Unit1); }
  Ref<Unit> Unit2Ref() const { return Find<Unit>(Unit2); }
  Ref<Building> Building1Ref() const { return Find<Building>(Building1); }
  Ref<Building> Building2Ref() const { return Find<Building>(Building2); }
  Ref<CResource> ResourceRef() const { return Find<CResource>(ResourceId); }

 private:
  template <class T>
  static Ref<T> Find(std::optional<int32_t> id) {
    return id ? T::Get(*id) : nullptr;
  }
};

struct Collection : PricedRecord<Collection, Collection_DTO> {
  using PricedRecord::PricedRecord;

  static const std::vector<Ref<Collection>>& Available();  // as for pets and buildings
  std::string Name() const;
  std::vector<Ref<Unit>> Units() const;
};

}  // namespace larch
