// Small things that no source picture shows well: "coin", "paw", "crystal", "map", "slingshot" …
#pragma once

#include "content/draw/Painter.h"

namespace content {

using Things = std::map<std::string, Picture (*)(const Painter&)>;
extern const Things kThings;  // each is drawn anew, about 200 pixels wide

}  // namespace content
