// The order in which the entities of a layer are drawn, and where each can be seen. All of it lies side by
// side in memory, so that ten thousand are looked through in a moment; after a change only its neighbourhood
// is put in order.
#pragma once

#include <vector>

#include "iso/IIsoDisplay.h"

namespace iso {

class DepthOrder {
 public:
  // Compared from the first field to the last. Components share the first three with their owner.
  struct Key {
    int depth = 0, x = 0;
    uint32_t owner = 0;  // by the order of coming
    int side = 0;        // -1 before the owner, 1 after it
    int order = 0, ownDepth = 0;
    uint32_t number = 0;
    friend auto operator<=>(const Key&, const Key&) = default;
  };
  struct Entry {
    Key key;
    float left = 0, top = 0, right = 0, bottom = 0;
    DisplayObject* view = nullptr;  // null = has left
    IIsoDisplay* entity = nullptr;  // null for other display objects
  };

  size_t Add(DisplayObject& view, IIsoDisplay* entity);
  void Remove(size_t place);
  size_t Find(const DisplayObject& view) const;
  void Changed(size_t place);  // of its key

  const std::vector<Entry>& Sorted();
  Entry& operator[](size_t place) { return fEntries[place]; }
  const std::vector<Entry>& Entries() const { return fEntries; }

 private:
  void CloseGaps();
  void Renumber(size_t from = 0);
  void MoveDown(size_t place);

  std::vector<Entry> fEntries;
  size_t fFirst = 0, fLast = 0;  // the places between which keys have changed
  size_t fAdded = 0;
  uint32_t fNumber = 0;
  bool fHasGaps = false, fIsSorted = true;
};

}  // namespace iso
