// Pictures for people who want to see what there is.
#pragma once

#include "content/tool/Catalogue.h"
#include "content/tool/Interface.h"
#include "content/tool/SharedPlaces.h"

namespace content {

struct Overview {
  std::string name;
  std::function<Picture()> draw;
};

// The atlases with their names, boxes as the game stretches them, buildings, pets in each view and in all
// their homes, backgrounds, the pictures of the start, and the world as it looks after the tutorial.
std::vector<Overview> Overviews(const Tables& tables, const Database& database, const larch::Places& places,
                                const Interface& interface, const Catalogue& catalogue);

}  // namespace content
