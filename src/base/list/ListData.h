// How a list reads and changes the collection under it, whatever its elements are.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "util/util.h"

namespace base {

using namespace util;

class ListData {
 public:
  virtual ~ListData() = default;
  virtual bool IsSame(const ListData& other) const = 0;  // the same collection, not an equal one
  virtual int Length() const = 0;
  // These take an index inside the list; AddItemAt also takes its end.
  virtual Var GetItemAt(int index) const = 0;
  virtual void SetItemAt(const Var& item, int index) = 0;
  virtual void AddItemAt(const Var& item, int index) = 0;
  virtual Var RemoveItemAt(int index) = 0;
  virtual int GetItemIndex(const Var& item) const = 0;  // of the first equal one, -1 for none
};

template <class T>
class VectorListData : public ListData {
 public:
  explicit VectorListData(Ref<std::vector<T>> items) : Items(std::move(items)) {}
  const Ref<std::vector<T>> Items;

  bool IsSame(const ListData& other) const override {
    const auto* same = dynamic_cast<const VectorListData*>(&other);
    return same && same->Items == Items;
  }
  int Length() const override { return int(Items->size()); }
  Var GetItemAt(int index) const override { return ToVar<T>(Items->at(index)); }
  void SetItemAt(const Var& item, int index) override {
    const T value = FromVar<T>()(item);
    // Unlike an added number, one that doesn't fit is not cut: it becomes 0.
    Items->at(index) = !std::is_arithmetic_v<T> || ToVar(value) == item ? value : T();
  }
  void AddItemAt(const Var& item, int index) override {
    if (index < 0 || index > Length()) throw std::out_of_range("No place " + std::to_string(index));
    Items->insert(Items->begin() + index, FromVar<T>()(item));
  }
  Var RemoveItemAt(int index) override {
    const Var removed = GetItemAt(index);
    Items->erase(Items->begin() + index);
    return removed;
  }
  int GetItemIndex(const Var& item) const override {
    const Var wanted = std::is_arithmetic_v<T> ? ToVar(FromVar<T>()(item)) : item;
    const auto found =
        std::find_if(Items->begin(), Items->end(), [&](const T& i) { return ToVar(i) == wanted; });
    return found == Items->end() ? -1 : int(found - Items->begin());
  }
};

// A vector behind a Ref stays the caller's as well; a null one is empty.
template <class T>
Ref<ListData> ListOf(Ref<std::vector<T>> items) {
  return Make<VectorListData<T>>(items ? std::move(items) : Make<std::vector<T>>());
}
template <class T>
Ref<ListData> ListOf(std::vector<T> items) {
  return ListOf(Make<std::vector<T>>(std::move(items)));
}

}  // namespace base
