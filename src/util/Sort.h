// A stable sort for comparisons that are no strict order: they give a negative number, 0 or a positive one,
// may contradict themselves, and still every item comes out exactly once.
#pragma once

#include <algorithm>
#include <vector>

namespace util {

template <class T, class Compare>
void SortBy(std::vector<T>& items, Compare compare) {
  std::vector<T> merged;
  merged.reserve(items.size());
  for (size_t width = 1; width < items.size(); width *= 2) {
    for (size_t from = 0; from < items.size(); from += 2 * width) {
      size_t left = from, right = std::min(from + width, items.size());
      const size_t middle = right, end = std::min(from + 2 * width, items.size());
      while (left < middle || right < end) {
        const bool takeLeft = right == end || (left < middle && !(compare(items[left], items[right]) > 0));
        merged.push_back(std::move(items[takeLeft ? left++ : right++]));
      }
    }
    items.swap(merged);
    merged.clear();
  }
}

}  // namespace util
