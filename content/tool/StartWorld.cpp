#include "content/tool/StartWorld.h"

namespace content {

namespace {

constexpr int kLandSize = 20;  // cells along one piece of land; the world is three pieces wide

struct Spot {
  int column, row, size;
  bool Touches(const Spot& other) const {
    return column - size < other.column && other.column - other.size < column && row - size < other.row &&
           other.row - other.size < row;
  }
};

// The world never shows wild things under these keys.
bool IsHiddenKey(int key) {
  constexpr int hidden[] = {433, 460, 461, 463, 464, 469, 470, 475, 494, 499,
                            500, 502, 503, 508, 511, 512, 514, 517, 518, 527};
  return key % 3 == 0 || std::find(std::begin(hidden), std::end(hidden), key) != std::end(hidden);
}

class Builder {
 public:
  Builder(const Tables& tables, const Database& database) : fTables(tables), fDatabase(database) {}

  std::vector<Placed> Build(std::vector<std::string>& faults) {
    ForEachRow(fTables, "world", faults, [&](const Row& row) {
      const Ref<larch::Building_DTO> building = Building(row, "building");
      const Spot spot{row.Number("column"), row.Number("row"), building->IsoColumns};
      if (!IsFree(spot)) row.Fail("something else stands there already");
      Add(building, row.Number("key"), spot);
    });
    ForEachRow(fTables, "kept free", faults, [&](const Row& row) {
      fTaken.push_back({row.Number("column"), row.Number("row"), row.Number("size")});
    });
    for (const auto& land : fDatabase.land) {
      ForEachRow(fTables, "wilderness", faults, [&](const Row& row) {
        const std::vector<std::string> places = row.Words("only on");
        const bool grows = places.empty() || std::find(places.begin(), places.end(),
                                                       std::to_string(land.record->Id)) != places.end();
        const int wanted = !grows ? 0 : row.Number(land.record->IsLocked ? "on closed land" : "on open land");
        for (int i = 0; i < wanted; i++) Scatter(Building(row, "name"), *land.record);
      });
    }
    return std::move(fPlaced);
  }

 private:
  Ref<larch::Building_DTO> Building(const Row& row, std::string_view column) const {
    for (const auto& made : fDatabase.buildings)
      if (made.record->Name == row.Text(column)) return made.record;
    row.Fail("'" + row.Text(column) + "' is no building");
  }
  bool IsFree(const Spot& spot) const {
    return std::none_of(fTaken.begin(), fTaken.end(), [&](const Spot& other) { return spot.Touches(other); });
  }
  void Add(const Ref<larch::Building_DTO>& building, int key, const Spot& spot) {
    fTaken.push_back(spot);
    fPlaced.push_back({building, key, spot.column, spot.row});
  }
  // Always the same places, with a path of one cell around each.
  void Scatter(const Ref<larch::Building_DTO>& building, const larch::Expansion_DTO& land) {
    for (int tries = 0; tries < 1000; tries++) {
      const int column = land.LocationX * kLandSize + 2 + Random(kLandSize - 4);
      const int row = land.LocationY * kLandSize + 2 + Random(kLandSize - 4);
      if (!IsFree({column + 1, row + 1, 4})) continue;
      while (IsHiddenKey(fNextKey)) fNextKey++;
      return Add(building, fNextKey++, {column, row, 2});
    }
    throw std::runtime_error("there is no room left on the land " + std::to_string(land.Id));
  }
  int Random(int below) {
    fSeed = fSeed * 1664525 + 1013904223;
    return int(uint64_t(fSeed) * uint64_t(below) >> 32);
  }

  const Tables& fTables;
  const Database& fDatabase;
  std::vector<Spot> fTaken;
  std::vector<Placed> fPlaced;
  int fNextKey = 4;
  uint32_t fSeed = 52;
};

}  // namespace

std::vector<Placed> StartWorld(const Tables& tables, const Database& database,
                               std::vector<std::string>& faults) {
  return Builder(tables, database).Build(faults);
}

}  // namespace content
