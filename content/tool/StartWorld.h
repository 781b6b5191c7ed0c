// What stands in the world when a player begins.
#pragma once

#include "content/tool/Database.h"

namespace content {

// A building covers the cells from its corner towards smaller columns and rows.
struct Placed {
  Ref<larch::Building_DTO> building;
  int key, column, row;
};
std::vector<Placed> StartWorld(const Tables& tables, const Database& database,
                               std::vector<std::string>& faults);

}  // namespace content
