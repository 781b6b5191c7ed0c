#include "iso/DepthOrder.h"

namespace iso {

constexpr size_t kFew = 8;  // newcomers, that each walk to their places

size_t DepthOrder::Add(DisplayObject& view, IIsoDisplay* entity) {
  const size_t place = fEntries.size();
  Entry& entry = fEntries.emplace_back();
  entry.view = &view;
  entry.entity = entity;
  entry.key.depth = INT_MAX;
  entry.key.owner = entry.key.number = ++fNumber;
  ++fAdded;
  return place;
}

void DepthOrder::Remove(size_t place) {
  fEntries[place].view = nullptr;
  fEntries[place].entity = nullptr;
  fHasGaps = true;
}

size_t DepthOrder::Find(const DisplayObject& view) const {
  size_t i = 0;
  while (fEntries.at(i).view != &view) ++i;
  return i;
}

void DepthOrder::Changed(size_t place) {
  fFirst = std::min(fFirst, place);
  fLast = std::max(fLast, place);
  fIsSorted = false;
}

void DepthOrder::CloseGaps() {
  fHasGaps = false;
  const auto gap = std::find_if(fEntries.begin(), fEntries.end(), [](const Entry& e) { return !e.view; });
  const size_t first = size_t(gap - fEntries.begin());
  fEntries.erase(std::remove_if(gap, fEntries.end(), [](const Entry& e) { return !e.view; }), fEntries.end());
  fFirst = std::min(fFirst, first);
  Renumber(first);
}

void DepthOrder::Renumber(size_t from) {
  for (size_t i = from; i < fEntries.size(); ++i)
    if (IIsoDisplay* entity = fEntries[i].entity) entity->fPlace = i;
}

const std::vector<DepthOrder::Entry>& DepthOrder::Sorted() {
  if (fHasGaps) CloseGaps();
  if (std::exchange(fIsSorted, true)) return fEntries;
  if (fAdded > kFew) {
    std::sort(fEntries.begin(), fEntries.end(), [](const Entry& a, const Entry& b) { return a.key < b.key; });
    Renumber();
  } else {
    // Beyond the last change all are in order among themselves: the first that stays ends the work.
    for (size_t i = std::max<size_t>(fFirst, 1); i < fEntries.size(); ++i) {
      if (fEntries[i].key < fEntries[i - 1].key)
        MoveDown(i);
      else if (i > fLast)
        break;
    }
  }
  fFirst = fEntries.size();
  fLast = fAdded = 0;
  return fEntries;
}

void DepthOrder::MoveDown(size_t place) {
  const Entry moving = fEntries[place];
  const auto put = [this](size_t i, const Entry& entry) {
    fEntries[i] = entry;
    if (entry.entity) entry.entity->fPlace = i;
  };
  for (; place > 0 && moving.key < fEntries[place - 1].key; --place) put(place, fEntries[place - 1]);
  put(place, moving);
}

}  // namespace iso
