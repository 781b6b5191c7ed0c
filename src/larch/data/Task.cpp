#include "larch/data/Task.h"

#include "base/text/LocalizationManager.h"
#include "larch/data/Available.h"

namespace larch {

std::string Objective::Text(std::string_view which) const {
  return base::Lang("db.objectives-" + std::to_string(Id) + std::string(which));
}

const std::vector<Ref<Collection>>& Collection::Available() { return AvailableNow<Collection>(); }
std::string Collection::Name() const { return base::Lang("db.collections-" + std::to_string(Id) + "-name"); }
std::vector<Ref<Unit>> Collection::Units() const {
  std::vector<Ref<Unit>> units;
  for (const int id : UnitIds) units.push_back(Unit::Get(id));
  return units;
}

}  // namespace larch
