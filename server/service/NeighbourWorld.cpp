#include "server/service/NeighbourWorld.h"

#include <random>

namespace server {

using base::BitVector;

// Where it stands, from which experience on, and who may live in it.
struct Place {
  int building, column, row, xp;
  std::vector<int> pets;
};
static const Place kPlaces[] = {
    // On the land in the middle, around its breeding garden.
    {3, 25, 25, 0, {5, 4, 39, 38, 37}},
    {1, 32, 25, 0, {1, 28, 30, 29, 6}},
    {2, 39, 25, 0, {3, 32, 31, 33, 34}},
    {4, 25, 39, 0, {2, 35, 36}},
    {3, 32, 39, 0, {4, 5, 94, 116}},
    {1, 39, 39, 4900, {30, 28, 117, 146}},
    {34, 32, 32, 0, {}},
    {22, 38, 30, 0, {}},
    {201, 23, 30, 4900, {}},
    {200, 26, 33, 0, {}},
    {202, 36, 33, 0, {}},
    // East of it.
    {5, 46, 25, 35000, {8, 10, 7, 9, 11}},
    {2, 53, 25, 35000, {3, 33, 34, 155}},
    {8, 46, 39, 94900, {26, 23, 25, 27, 24}},
    {4, 53, 39, 144900, {35, 36, 110}},
    {38, 50, 32, 35000, {}},
};
constexpr int kEast = 40;

static Bytes Object(const Place& place) {
  BitVector::Writer state, out;
  state.AddInt(1, 5);
  state.AddInt(7, 4);  // finished
  out.AddInt(3, 4);
  out.AddByte(place.column);
  out.AddByte(place.row);
  out.AddInt(place.building, 12);
  out.AddRecord(state);
  out.AddInt(0, 4);
  out.AddBool(false);
  return out.GetBytes();
}

static Bytes Pet(int kind, int home, int eaten, Date now) {
  BitVector::Writer out;
  out.AddInt(2, 4);
  out.AddInt(kind, 10);
  out.AddShort(home);
  out.AddDate(now);
  out.AddInt(0);
  out.AddInt(eaten);
  return out.GetBytes();
}

NeighbourWorld::NeighbourWorld(int xp, uint32_t seed, Date now) : land{4} {
  std::mt19937 random(seed);
  int key = 1000;
  for (const Place& place : kPlaces) {
    if (xp < place.xp) continue;
    if (place.column >= kEast && land.size() == 1) land.push_back(5);
    objects[++key] = Object(place);
    for (size_t i = 1 + random() % 3; i > 0 && !place.pets.empty(); --i)
      pets[int32_t(pets.size()) + 1] =
          Pet(place.pets[random() % place.pets.size()], key, int(random() % (1 + uint32_t(xp) / 4)), now);
  }
}

}  // namespace server
