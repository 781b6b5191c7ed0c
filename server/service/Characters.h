// Who lives next door to every player: fifteen people, some of whom don't play yet.
#pragma once

#include "util/util.h"

namespace server {

struct Character {
  util::Literal uid, name, surname;
  bool isMale;
  util::Literal face;
  int xp;         // 0: can still be invited
  int races;      // how far they have come on the race map
  int asksEvery;  // for help, in minutes

  bool Plays() const { return xp > 0; }
};

constexpr Character kCharacters[] = {
    {"9000001", "Wilma", "Fernwood", false, "1f467-1f3fb", 3100, 6, 45},
    {"9000002", "Otto", "Brook", true, "1f474-1f3fd", 12000, 22, 8 * 60},
    {"9000003", "Greta", "Hill", false, "1f469-1f3fe", 27000, 35, 3 * 60},
    {"9000004", "Nora", "Millbrook", false, "1f475-1f3fb", 68000, 48, 9 * 60},
    {"9000005", "Emil", "Ashdown", true, "1f466-1f3fe", 3900, 9, 15},
    {"9000006", "Ida", "Rowan", false, "1f9d5-1f3fd", 5400, 14, 2 * 60},
    {"9000007", "Bruno", "Clay", true, "1f9d4-1f3fb", 8200, 4, 5 * 60},
    {"9000008", "Hazel", "Winter", false, "1f471-1f3fb", 160000, 61, 24 * 60},
    {"9000009", "Anton", "Reed", true, "1f468-1f3ff", 420000, 80, 36 * 60},
    {"9000010", "Minna", "Lark", false, "1f9d3-1f3fc", 6600, 18, 90},
    {"9000011", "Jasper", "Stone", true, "1f473-1f3fe", 41000, 40, 6 * 60},
    {"9000012", "Frieda", "Moss", false, "1f9d1-1f3fc", 2000000, 110, 48 * 60},
    {"9000013", "Theo", "Marsh", true, "1f9d2-1f3fd", 0, 0, 0},
    {"9000014", "Paula", "Thorn", false, "1f478-1f3ff", 0, 0, 0},
    {"9000015", "Karl", "Birch", true, "1f472-1f3fc", 0, 0, 0},
};

}  // namespace server
