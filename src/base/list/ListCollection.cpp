#include "base/list/ListCollection.h"

namespace base {

Var ListCollection::GetItemAt(int index) const {
  index = std::min(index, Length() - 1);
  return index < 0 ? Var() : fData->GetItemAt(index);
}

void ListCollection::AddItemAt(const Var& item, int index) {
  fData->AddItemAt(item, index);
  OnChange.dispatch(*this);
  OnAdd.dispatch(*this, index);
}

Var ListCollection::RemoveItemAt(int index) {
  const Var removed = fData->RemoveItemAt(index);
  OnChange.dispatch(*this);
  OnRemove.dispatch(*this, index);
  return removed;
}

void ListCollection::SetItemAt(const Var& item, int index) {
  fData->SetItemAt(item, index);
  OnReplace.dispatch(*this, index);
  OnChange.dispatch(*this);
}

void ListCollection::RemoveItem(const Var& item) {
  const int index = GetItemIndex(item);
  if (index >= 0) RemoveItemAt(index);
}

void ListCollection::SetData(Ref<ListData> data) {
  if (data && data->IsSame(*fData)) return;
  fData = OrEmpty(std::move(data));
  OnReset.dispatch(*this);
  OnChange.dispatch(*this);
}

}  // namespace base
