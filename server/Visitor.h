// The pet that visits all players for a week and has lost its things: server value 241. By itself, the server
// lets another one come every Monday.
#pragma once

#include "server/ObjectTable.h"

namespace server {

struct Visitor {
  int offer;  // whose pictures the folder "!o/" has by this number
  int pet;
  std::vector<std::string> things;  // five

  static const Visitor& Of(Date now);

  void Come(ObjectTable& objects, int app, Date from, int days) const;
};

void WelcomeVisitor(ObjectTable& objects, int app, Date now);  // of this week; Motorvale has none

}  // namespace server
