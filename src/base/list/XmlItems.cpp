#include "base/list/XmlItems.h"

namespace util {

using platform::Xml;

template <>
Var ToVar(const Xml& element) {
  Bag attributes;
  for (const auto& [name, value] : element.attributes) attributes.emplace_back(name, value);
  return Make<Bag>(Bag{{"name", element.name},
                       {"text", element.text},
                       {"attributes", Make<Bag>(std::move(attributes))},
                       {"children", ToVar(element.children)}});
}

Xml FromVar<Xml>::operator()(const Var& item) const {
  if (std::holds_alternative<std::string>(item)) return Xml::Parse(ToText(item)).value_or(Xml());
  Xml element{ToText(Field(item, "name")), ToText(Field(item, "text"))};
  const Var attributes = Field(item, "attributes");
  if (const Ref<Bag>* all = std::get_if<Ref<Bag>>(&attributes))
    for (const auto& [name, value] : **all) element.attributes.emplace(name, ToText(value));
  element.children = FromVar<std::vector<Xml>>()(Field(item, "children"));
  return element;
}

}  // namespace util

namespace base {

template <>
int VectorListData<platform::Xml>::GetItemIndex(const Var& item) const {
  const auto found = std::find(Items->begin(), Items->end(), FromVar<platform::Xml>()(item));
  return found == Items->end() ? -1 : int(found - Items->begin());
}

}  // namespace base
