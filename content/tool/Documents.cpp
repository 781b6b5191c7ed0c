#include "content/tool/Documents.h"

namespace content {

namespace {

constexpr int kLandSize = 20;  // cells along one piece of land; the world is three pieces wide

struct Thing {
  int building, column, row, size;
  bool Touches(const Thing& other) const {
    return column - size < other.column && other.column - other.size < column && row - size < other.row &&
           other.row - other.size < row;
  }
};

Bytes WorldObject(const Thing& thing, const std::vector<int>& slots) {
  constexpr int kComplete = 7;
  base::BitVector::Writer state;
  state.AddInt(1, 5);
  state.AddInt(kComplete, 4);

  base::BitVector::Writer out;
  out.AddInt(3, 4);
  out.AddByte(thing.column);
  out.AddByte(thing.row);
  out.AddInt(thing.building, 12);
  out.AddByteArray(state.GetBytes());
  out.AddInt(int(slots.size()), 4);
  for (int slot : slots) out.AddShort(slot);
  out.AddBool(false);
  return out.GetBytes();
}

// The world never shows wild things under these keys.
bool IsHiddenKey(int key) {
  constexpr int hidden[] = {433, 460, 461, 463, 464, 469, 470, 475, 494, 499,
                            500, 502, 503, 508, 511, 512, 514, 517, 518, 527};
  return key % 3 == 0 || std::find(std::begin(hidden), std::end(hidden), key) != std::end(hidden);
}

class World {
 public:
  World(const Tables& tables, const Database& database) : fTables(tables), fDatabase(database) {}

  std::map<int32_t, Bytes> Make(std::vector<std::string>& faults) {
    ForEachRow(fTables, "world", faults, [&](const Row& row) {
      const larch::Building_DTO& building = Building(row, "building");
      const Thing thing{building.Id, row.Number("column"), row.Number("row"), building.IsoColumns};
      if (!IsFree(thing)) row.Fail("something else stands there already");
      const bool hasSlots = Amount(building.ResourceUses, Use::PLACES, Resource::HATCHING_PLACES) > 0;
      Add(row.Number("key"), thing, hasSlots ? std::vector{0} : std::vector<int>());
    });
    ForEachRow(fTables, "kept free", faults, [&](const Row& row) {
      fTaken.push_back({0, row.Number("column"), row.Number("row"), row.Number("size")});
    });
    for (const auto& land : fDatabase.land) {
      ForEachRow(fTables, "wilderness", faults, [&](const Row& row) {
        const int wanted = row.Number(land.record->IsLocked ? "on closed land" : "on open land");
        for (int i = 0; i < wanted; i++) Scatter(Building(row, "name").Id, *land.record);
      });
    }
    return std::move(fObjects);
  }

 private:
  const larch::Building_DTO& Building(const Row& row, std::string_view column) const {
    for (const auto& made : fDatabase.buildings)
      if (made.record->Name == row.Text(column)) return *made.record;
    row.Fail("'" + row.Text(column) + "' is no building");
  }
  bool IsFree(const Thing& thing) const {
    return std::none_of(fTaken.begin(), fTaken.end(),
                        [&](const Thing& other) { return thing.Touches(other); });
  }
  void Add(int key, const Thing& thing, const std::vector<int>& slots) {
    fTaken.push_back(thing);
    fObjects[key] = WorldObject(thing, slots);
  }
  // Always the same places, with a path of one cell around each.
  void Scatter(int building, const larch::Expansion_DTO& land) {
    for (int tries = 0; tries < 1000; tries++) {
      const int column = land.LocationX * kLandSize + 2 + Random(kLandSize - 4);
      const int row = land.LocationY * kLandSize + 2 + Random(kLandSize - 4);
      if (!IsFree({building, column + 1, row + 1, 4})) continue;
      while (IsHiddenKey(fNextKey)) fNextKey++;
      return Add(fNextKey++, {building, column, row, 2}, {});
    }
    throw std::runtime_error("there is no room left for a wild thing on land " + std::to_string(land.Id));
  }
  int Random(int below) {
    fSeed = fSeed * 1664525 + 1013904223;
    return int(uint64_t(fSeed) * uint64_t(below) >> 32);
  }

  const Tables& fTables;
  const Database& fDatabase;
  std::vector<Thing> fTaken;
  std::map<int32_t, Bytes> fObjects;
  int fNextKey = 4;
  uint32_t fSeed = 52;
};

}  // namespace

Bytes NewPlayer(const Tables& tables, const Database& database, std::string_view edition,
                std::vector<std::string>& faults) {
  const Row& start = tables.Rows("new player").at(0);
  // A place whose timer does not run.
  const Bytes idle = {0x46, 0x80, 0, 0, 0, 0, 0, 0, 0, 0x40, 0, 0};
  auto hash = [](const std::map<int32_t, Bytes>& entries) {
    base::BitVector::Writer out;
    out.AddHash(entries);
    return out.GetBytes();
  };
  const std::map<int32_t, Bytes> world = World(tables, database).Make(faults);

  base::BitVector::Writer out;
  auto name = [&](std::string_view item, std::string_view tag) {
    out.AddString(std::string(edition) + "-" + std::string(item));
    out.AddString(tag);
  };
  out.AddInt(6);
  name("init-world-objects", "b"), out.AddByteArray(hash(world));
  name("init-hatch-slots", "b"), out.AddByteArray(hash({{0, idle}}));
  name("init-hatch-slots-count", "i"), out.AddInt(start.Number("hatching places"));
  name("initial-food", "i"), out.AddInt(start.Number("food"));
  name("initial-coins", "i"), out.AddInt(start.Number("coins"));
  name("initial-cash", "i"), out.AddInt(start.Number("gems"));
  return out.GetBytes();
}

Bytes Configuration(const Tables& tables, Secrets& secrets) {
  std::string document = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<config>\n";
  for (const std::string target : {"live", "dev"}) {
    std::string group;
    for (const Row& row : tables.Rows("configuration")) {
      if (row.Text("group") != group) {
        if (!group.empty()) document += "  </" + group + ">\n";
        group = row.Text("group");
        document += "  <" + group + " target=\"" + target + "\">\n";
      }
      const std::string& key = row.Text("key");
      const std::string& own = row.Text(target);
      const bool isOwn = !own.empty() || target == "live";
      const std::string value =
          secrets.Fill(group + "." + key + "." + (isOwn ? target : "live"), isOwn ? own : row.Text("live"));
      document += "    <" + key + ">" + EscapedXml(value) + "</" + key + ">\n";
    }
    document += "  </" + group + ">\n";
  }
  return Bytes(document + "</config>\n");
}

}  // namespace content
