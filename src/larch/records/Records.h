// The records of the game database as they are stored. The content tool writes them, the game reads them.
#pragma once

#include "base/record/Record.h"

namespace larch {

using namespace util;

struct EDBObjectType {
  static constexpr int UNIT = 1, BUILDING = 2, ELEMENT = 3, RESOURCE = 4, RESOURCE_USE_TYPE = 5,
                       UNIT_RANK = 6, ACTION = 7, BUILDING_TYPE = 8, BUILDING_CATEGORY = 9, OBJECTIVE = 10,
                       TASK = 11, COLLECTION = 12, FOOD = 13, EXPANSION = 14;
  static std::string ToString(int kind);  // "BUILDING_TYPE"; "" for no kind
};

// The ids of resources, and of what an amount of one is for.
struct EResource {
  static constexpr int COINS = 1, CASH = 2, TIME_SECONDS = 3, FRIENDS = 4, XP = 6, FOOD = 7,
                       BUILDING_COUNT = 10, UNIT_SLOT = 11, HATCH_SLOT = 14, BREED_SLOT = 15,
                       GROW_FOOD_SLOT = 16, BUILDING_ID = 17, QUEST_ITEM = 19, NUMBER = 20, CRYSTAL = 28,
                       UNIT = 98, LOCAL_CURRENCY = 98, FACEBOOK_CREDITS = 99, REMOVABLE_OBJECT_SLOT = 201;
};
struct EResourceUse {
  static constexpr int BUY_COST = 1, BUILD_COST = 2, BUILD_REWARD = 3, MAX_RESOURCES = 4, SELL_PRICE = 6,
                       UNIT_REWARD = 7, HATCH_COST = 8, UNIT_REVENUE = 11, CLEAR_COST = 13, CLEAR_REWARD = 14,
                       SLOTS = 15, MAX_OWNED = 18, ORDER_REWARD = 19, COLLECTION_REWARD = 20,
                       TASK_REWARD = 21, GROW_COST = 23, COLLECTION_COST = 24, SKIP_COST = 25, HOSTED_IN = 26,
                       HOSTED_ORDER = 27, COLLECTION_COST_REDUCTION_BY_LEVEL = 28, REVISION = 29,
                       RACE_TYPE = 33, RACE_BUDGET = 34, BUILDING_ADDON_FRONT = 37, BUILDING_ADDON_BACK = 38,
                       OFFER_PET = 39, BUILDING_GROUP_LIMIT = 40, AVAILABLE_AFTER = 43, IS_FREE_UNIT = 44,
                       PURCHASE_REWARD = 99;
};

// One amount of one resource and what it is for. Prices and costs are below 0.
struct ResourceUse {
  int32_t UseType = 0, ResourceId = 0, Amount = 0;
};
using ResourceUses = std::vector<ResourceUse>;

template <class IO>
void FieldsOf(IO& io, ResourceUses& uses, int countBits) {
  io.Count(uses, countBits);
  for (ResourceUse& use : uses) {
    io.Byte(use.UseType);
    io.Byte(use.ResourceId);
    io.Int(use.Amount);
  }
}
template <class IO>
void FieldsOf(IO& io, std::vector<int32_t>& ids, int countBits, int idBits) {
  io.Count(ids, countBits);
  for (int32_t& id : ids) io.Int(id, idBits);
}

// `Self` says which kind it is: a constant DB_TYPE.
template <class Self>
struct DatabaseRecord : base::Record<Self> {
  using base::Record<Self>::Record;
  int32_t Id = 0;
  std::string Name;
};

struct Unit_DTO : DatabaseRecord<Unit_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::UNIT;
  using DatabaseRecord::DatabaseRecord;
  int32_t RankId = 0, LevelRequired = 0, DisplayOrder = 0;
  std::string StoredDescription;
  bool AvailableForBreeding = false;
  std::vector<int32_t> ElementIds;
  larch::ResourceUses ResourceUses;

  template <class IO>
  void Fields(IO& io) {
    io.Int(Id);
    io.String(Name);
    io.Byte(RankId);
    io.Byte(LevelRequired);
    io.Int(DisplayOrder, 10);
    io.String(StoredDescription);
    io.Bool(AvailableForBreeding);
    FieldsOf(io, ElementIds, 4, 8);
    FieldsOf(io, ResourceUses, 8);
  }
};

struct Building_DTO : DatabaseRecord<Building_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::BUILDING;
  using DatabaseRecord::DatabaseRecord;
  int32_t BuildingTypeId = 0, BuildingCategoryId = 0, ElementId = 0, LevelRequired = 0, IsoColumns = 0,
          IsoRows = 0, UpgradesToBuildingId = 0, DisplayOrder = 0;
  std::string StoredDescription, StoredTask;
  larch::ResourceUses ResourceUses;
  std::vector<int32_t> ActionIds;

  template <class IO>
  void Fields(IO& io) {
    io.Short(Id);
    io.Byte(BuildingTypeId);
    io.Byte(BuildingCategoryId);
    io.String(Name);
    io.Byte(ElementId);
    io.Byte(LevelRequired);
    io.Byte(IsoColumns);
    io.Byte(IsoRows);
    io.Short(UpgradesToBuildingId);
    io.Int(DisplayOrder, 10);
    io.String(StoredDescription);
    io.String(StoredTask);
    FieldsOf(io, ResourceUses, 8);
    FieldsOf(io, ActionIds, 4, 8);
  }
};

// Kinds that are an id and a name, some with a place in lists.
template <int TYPE>
struct NamedRecord : DatabaseRecord<NamedRecord<TYPE>> {
  static constexpr int DB_TYPE = TYPE;
  using DatabaseRecord<NamedRecord<TYPE>>::DatabaseRecord;
  template <class IO>
  void Fields(IO& io) {
    io.Byte(this->Id);
    io.String(this->Name);
  }
};
template <int TYPE>
struct OrderedRecord : DatabaseRecord<OrderedRecord<TYPE>> {
  static constexpr int DB_TYPE = TYPE;
  using DatabaseRecord<OrderedRecord<TYPE>>::DatabaseRecord;
  int32_t DisplayOrder = 0;
  template <class IO>
  void Fields(IO& io) {
    io.Byte(this->Id);
    io.String(this->Name);
    io.Int(DisplayOrder, 10);
  }
};
using CResource_DTO = NamedRecord<EDBObjectType::RESOURCE>;
using ResourceUseType_DTO = NamedRecord<EDBObjectType::RESOURCE_USE_TYPE>;
using UnitRank_DTO = NamedRecord<EDBObjectType::UNIT_RANK>;
using Action_DTO = NamedRecord<EDBObjectType::ACTION>;
using Element_DTO = OrderedRecord<EDBObjectType::ELEMENT>;
using BuildingType_DTO = OrderedRecord<EDBObjectType::BUILDING_TYPE>;
using BuildingCategory_DTO = OrderedRecord<EDBObjectType::BUILDING_CATEGORY>;

struct Objective_DTO : DatabaseRecord<Objective_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::OBJECTIVE;
  using DatabaseRecord::DatabaseRecord;
  std::string StoredFlavorText, StoredDescription, StoredCompleteText;  // the title is the name

  template <class IO>
  void Fields(IO& io) {
    io.Byte(Id);
    io.String(Name);
    io.String(StoredFlavorText);
    io.String(StoredDescription);
    io.String(StoredCompleteText);
  }
};

struct Task_DTO : DatabaseRecord<Task_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::TASK;
  using DatabaseRecord::DatabaseRecord;
  int32_t ObjectiveId = 0, Value = 0, Value2 = 0, DisplayOrder = 0;
  std::optional<int32_t> Unit1, Unit2, Building1, Building2, ResourceId;  // a missing one is no condition
  larch::ResourceUses ResourceUses;

  template <class IO>
  void Fields(IO& io) {
    io.Int(Id);
    io.String(Name);
    io.Byte(ObjectiveId);
    io.Int(Unit1);
    io.Int(Unit2);
    io.Int(Building1);
    io.Int(Building2);
    io.Byte(ResourceId);
    io.Int(Value);
    io.Int(Value2);
    io.Short(DisplayOrder);
    FieldsOf(io, ResourceUses, 4);
  }
};

struct Collection_DTO : DatabaseRecord<Collection_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::COLLECTION;
  using DatabaseRecord::DatabaseRecord;
  std::vector<int32_t> UnitIds;
  larch::ResourceUses ResourceUses;

  template <class IO>
  void Fields(IO& io) {
    io.Int(Id);
    io.String(Name);
    FieldsOf(io, UnitIds, 8, 32);
    FieldsOf(io, ResourceUses, 4);
  }
};

struct Food_DTO : DatabaseRecord<Food_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::FOOD;
  using DatabaseRecord::DatabaseRecord;
  int32_t LevelRequired = 0;
  larch::ResourceUses ResourceUses;

  template <class IO>
  void Fields(IO& io) {
    io.Int(Id);
    io.String(Name);
    io.Byte(LevelRequired);
    FieldsOf(io, ResourceUses, 4);
  }
};

struct Expansion_DTO : DatabaseRecord<Expansion_DTO> {
  static constexpr int DB_TYPE = EDBObjectType::EXPANSION;
  using DatabaseRecord::DatabaseRecord;
  int32_t LocationX = 0, LocationY = 0;
  bool IsLocked = false;
  larch::ResourceUses ResourceUses;

  template <class IO>
  void Fields(IO& io) {
    io.Int(Id);
    io.Byte(LocationX);
    io.Byte(LocationY);
    io.Bool(IsLocked);
    FieldsOf(io, ResourceUses, 8);
  }
};

}  // namespace larch
