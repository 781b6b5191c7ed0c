#include "content/tool/SharedPlaces.h"

namespace content {

using larch::Places;

namespace {

std::vector<Places::Place> PlacesOf(const Row& row, std::string_view column) {
  std::vector<Places::Place> places;
  for (const std::string& part : row.Parts(column)) {
    const std::vector<std::string> numbers = Split(part, ' ');
    const std::optional<double> x = WholeReal(numbers.front()), y = WholeReal(numbers.back());
    if (numbers.size() != 2 || !x || !y) row.Fail("'" + part + "' is no place such as 192 51");
    places.push_back({int32_t(*x), int32_t(*y)});
  }
  return places;
}

}  // namespace

Ref<Places> SharedPlaces(const Tables& tables, std::vector<std::string>& faults) {
  auto shared = Make<Places>();
  ForEachRow(tables, "places of pets", faults, [&](const Row& row) {
    const int id = row.Number("building");
    const auto built = PlacesOf(row, "as built"), turned = PlacesOf(row, "turned");
    if (built.size() != turned.size()) row.Fail("a turned building has as many places");
    const bool isNursery = id >= 18 && id <= 21;  // where each egg has its own
    if (isNursery ? int(built.size()) != id - 17 : built.size() < 2)
      row.Fail(isNursery ? "a nursery has a place for each egg" : "pets walk between two places or more");
    shared->Lists.push_back({Places::PETS, id, built});
    shared->Lists.push_back({Places::PETS_OF_TURNED, id, turned});
  });
  ForEachRow(tables, "race map", faults, [&](const Row& row) {
    constexpr size_t kLevels = 110;
    shared->Lists.push_back({Places::RACE_MAP, row.Number("map"), PlacesOf(row, "levels")});
    if (shared->Lists.back().Places.size() != kLevels)
      row.Fail("the map has 110 levels, not " + std::to_string(shared->Lists.back().Places.size()));
  });
  return shared;
}

void CheckHomes(const Places& places, const Database& database, const Scenery& scenery,
                std::vector<std::string>& faults) {
  for (const auto& [building, row] : database.buildings) {
    constexpr int kHabitat = 1, kDayCare = 39;
    if (building->BuildingTypeId != kHabitat && building->Id != kDayCare) continue;
    const int cells = building->IsoColumns;
    for (const Literal list : {Places::PETS, Places::PETS_OF_TURNED}) {
      const auto* own = places.Find(list, building->Id);
      for (const Places::Place& place : own ? *own : *places.Find(list, 0)) {
        const double width = 2 * cells * Scenery::kCell;
        const double x = list == Places::PETS ? place.X : width - place.X;  // turned with the picture
        const std::string thing = scenery.InTheWay(building->Name, cells, x, place.Y + kFeetBelowPlace);
        if (!thing.empty())
          faults.push_back(row->Place() + ": in '" + building->Name + "' a pet at " +
                           std::to_string(place.X) + " " + std::to_string(place.Y) + " of the " +
                           std::string(list) + " stands in '" + thing + "'");
      }
    }
  }
}

}  // namespace content
