// What a list control shows: items in order, and signals for their changes.
//
// The items stay in the vector they came in. It can be shared and changed outside, if each change is
// then announced by UpdateItemAt or by setting another one.
#pragma once

#include "base/list/ListData.h"

namespace base {

class ListCollection : public Object {
 public:
  explicit ListCollection(Ref<ListData> data = nullptr) : fData(OrEmpty(std::move(data))) {}
  template <class Vector>
  explicit ListCollection(Vector items) : ListCollection(ListOf(std::move(items))) {}

  int Length() const { return fData->Length(); }
  Var GetItemAt(int index) const;  // past the end the last item, before the start null
  int GetItemIndex(const Var& item) const { return fData->GetItemIndex(item); }  // -1 for none

  void AddItemAt(const Var& item, int index);
  Var RemoveItemAt(int index);
  void SetItemAt(const Var& item, int index);
  void RemoveItem(const Var& item);
  void Push(const Var& item) { AddItemAt(item, Length()); }
  Var Pop() { return RemoveItemAt(Length() - 1); }
  void Unshift(const Var& item) { AddItemAt(item, 0); }
  Var Shift() { return RemoveItemAt(0); }
  void UpdateItemAt(int index) { OnItemUpdate.dispatch(*this, index); }  // the item changed inside

  template <class T>
  Ref<std::vector<T>> Data() const {  // null when the items are of another type
    const auto data = As<VectorListData<T>>(fData);
    return data ? data->Items : nullptr;
  }
  void SetData(Ref<ListData> data);  // the same vector again changes nothing; null is an empty list

  Signal<ListCollection&> OnChange;  // after any change but OnItemUpdate
  Signal<ListCollection&, int> OnAdd, OnRemove, OnReplace, OnItemUpdate;
  Signal<ListCollection&> OnReset;  // all items are others

 private:
  static Ref<ListData> OrEmpty(Ref<ListData> data) { return data ? std::move(data) : ListOf(Vars()); }
  Ref<ListData> fData;
};

}  // namespace base
