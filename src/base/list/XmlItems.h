// Lists over XML elements: an item is a bag of the element's "name", "text", "attributes" and "children", so
// labels and paths reach all of it ("attributes.title"). Equal elements are the same item.
#pragma once

#include "base/list/ListData.h"
#include "platform/data/Xml.h"

namespace util {

template <>
Var ToVar(const platform::Xml& element);
template <>
struct FromVar<platform::Xml> {
  platform::Xml operator()(const Var& item) const;  // a text is read as a document
};

}  // namespace util

namespace base {

template <>
int VectorListData<platform::Xml>::GetItemIndex(const Var& item) const;

}  // namespace base
