// What helps a pet for one race: rockets, winged boots and slingshots, small and large. Of each kind only one
// size goes into a race. RaceStorage knows how many the player has.
#pragma once

#include "larch/records/ResourceCollection.h"

namespace larch {

struct Booster : Object {
  static constexpr int SMALL_ROCKET = 1, LARGE_ROCKET = 2, SMALL_WING_BOOTS = 3, LARGE_WING_BOOTS = 4,
                       SMALL_SLINGSHOT = 5, LARGE_SLINGSHOT = 6;
  static constexpr int SIZE_LARGE = 1, SIZE_SMALL = 2;  // of icons

  static Ref<Booster> Get(int id);  // null for none
  static const std::vector<Ref<Booster>>& All();

  explicit Booster(int id) : Id(id) {}
  const int Id;

  std::string Title() const;
  std::string Description() const;
  bool IsLarge() const { return Id % 2 == 0; }
  int OppositeId() const { return IsLarge() ? Id - 1 : Id + 1; }  // the other size
  int Owned() const;
  bool Use() const;  // takes one; false when none is left

  static constexpr int FEW = 10, MANY = 50;                // are sold at once
  std::optional<CResourceItem> GetCost(int amount) const;  // none for other amounts

  std::string GraphicId(int size) const;
  static std::string IconUrl(const std::string& graphicId);
  static std::string IconId(const std::string& graphicId);  // the frame in it; "" for the whole picture
  std::string GetRaceAtlasUrl(bool forLargePet) const;      // what is seen of it in a race
  std::string GetRaceAtlasName(bool forLargePet) const { return "atlas-" + GetRaceAtlasUrl(forLargePet); }

  // Fifty of each kind, in one size.
  struct Pack {
    std::vector<int> ids;
    CResourceItem cost;
  };
  static Pack PackOf(bool isLarge);
};

}  // namespace larch
