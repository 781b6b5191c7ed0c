// Places on pictures, which game and content tool share: where pets stand in a building, and where the levels
// lie on the map of the races. The tool writes them from its tables, so that pictures and game agree.
#pragma once

#include "base/record/Record.h"

namespace larch {

using namespace util;

struct Places : base::Record<Places> {
  using Record::Record;
  struct Place {
    int32_t X = 0, Y = 0;
  };
  struct List {
    std::string Name;
    int32_t Id = 0;
    std::vector<larch::Places::Place> Places;
  };
  // Names of lists. On the ground of a building, from the upper left corner of the box around it: a pet
  // stands there with its feet. Lists have the id of the building; 0 is for those that have none of their
  // own.
  static constexpr Literal PETS = "pets", PETS_OF_TURNED = "pets of turned building";
  static constexpr Literal RACE_MAP = "race map";  // the id is the map, the places are its levels in order

  std::vector<List> Lists;

  static const Places& Shared();  // the edition's

  // Nothing when there is no such list.
  const std::vector<Place>* Find(std::string_view name, int id) const {
    for (const List& list : Lists)
      if (list.Name == name && list.Id == id) return &list.Places;
    return nullptr;
  }

  template <class IO>
  void Fields(IO& io) {
    io.Count(Lists, 16);
    for (List& list : Lists) {
      io.String(list.Name);
      io.Int(list.Id);
      io.Count(list.Places, 16);
      for (Place& place : list.Places) io.Short(place.X), io.Short(place.Y);
    }
  }
};

}  // namespace larch
