#include "assets/MaxRectsBinPack.h"

namespace assets {

MaxRectsBinPack::MaxRectsBinPack(int width, int height, bool allowRotations)
    : fWidth(width),
      fHeight(height),
      fAllowsRotations(allowRotations),
      fFree{{0, 0, double(width), double(height)}} {
  for (const int side : {width, height})
    if (side < 1 || (side & (side - 1)) != 0)
      throw std::invalid_argument("Must be 2,4,8,16,32,...512,1024,...");
}

std::optional<MaxRectsBinPack::Placed> MaxRectsBinPack::Insert(int width, int height,
                                                               FreeRectangleChoice choice) {
  std::optional<Placed> best;
  Score bestScore;
  for (const Rect& free : fFree)
    for (const bool isRotated : {false, true}) {
      if (isRotated && !fAllowsRotations) continue;
      const Placed candidate{
          {free.x, free.y, double(isRotated ? height : width), double(isRotated ? width : height)},
          isRotated};
      if (free.width < candidate.width || free.height < candidate.height) continue;
      const Score score = Rate(free, candidate, choice);
      if (best && !(score < bestScore)) continue;
      best = candidate;
      bestScore = score;
    }
  if (best) Take(*best);
  if (best) fUsed.push_back(*best);
  return best;
}

MaxRectsBinPack::Score MaxRectsBinPack::Rate(const Rect& free, const Rect& candidate,
                                             FreeRectangleChoice choice) const {
  const auto [shorter, longer] = std::minmax({free.width - candidate.width, free.height - candidate.height});
  switch (choice) {
    case FreeRectangleChoice::BEST_SHORT_SIDE_FIT: return {shorter, longer};
    case FreeRectangleChoice::BEST_LONG_SIDE_FIT: return {longer, shorter};
    case FreeRectangleChoice::BEST_AREA_FIT:
      return {free.width * free.height - candidate.width * candidate.height, shorter};
    case FreeRectangleChoice::BOTTOM_LEFT_RULE: return {candidate.bottom(), free.x};
    case FreeRectangleChoice::CONTACT_POINT_RULE: return {-Contact(candidate), 0};
  }
  return {};
}

// How much of its edge touches the bin's or a neighbour.
double MaxRectsBinPack::Contact(const Rect& c) const {
  const auto common = [](double begin, double end, double otherBegin, double otherEnd) {
    return std::max(0.0, std::min(end, otherEnd) - std::max(begin, otherBegin));
  };
  double length = 0;
  if (c.x == 0 || c.right() == fWidth) length += c.height;
  if (c.y == 0 || c.bottom() == fHeight) length += c.width;
  for (const Rect& used : fUsed) {
    if (used.x == c.right() || used.right() == c.x) length += common(used.y, used.bottom(), c.y, c.bottom());
    if (used.y == c.bottom() || used.bottom() == c.y) length += common(used.x, used.right(), c.x, c.right());
  }
  return length;
}

static bool IsInside(const Rect& a, const Rect& b) {
  return a.x >= b.x && a.y >= b.y && a.right() <= b.right() && a.bottom() <= b.bottom();
}

void MaxRectsBinPack::Take(const Rect& place) {
  std::vector<Rect> parts;
  std::erase_if(fFree, [&](const Rect& free) {
    if (free.intersection(place).isEmpty()) return false;
    const double below = free.bottom() - place.bottom(), right = free.right() - place.right();
    if (place.y > free.y) parts.push_back({free.x, free.y, free.width, place.y - free.y});
    if (below > 0) parts.push_back({free.x, place.bottom(), free.width, below});
    if (place.x > free.x) parts.push_back({free.x, free.y, place.x - free.x, free.height});
    if (right > 0) parts.push_back({place.right(), free.y, right, free.height});
    return true;
  });
  fFree.insert(fFree.end(), parts.begin(), parts.end());

  for (size_t i = 0; i < fFree.size(); ++i)
    for (size_t j = i + 1; j < fFree.size();) {
      if (IsInside(fFree[i], fFree[j])) {
        fFree.erase(fFree.begin() + int64_t(i));
        j = i + 1;
      } else if (IsInside(fFree[j], fFree[i])) {
        fFree.erase(fFree.begin() + int64_t(j));
      } else {
        ++j;
      }
    }
}

}  // namespace assets
