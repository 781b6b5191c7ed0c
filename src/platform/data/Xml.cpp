#include "platform/data/Xml.h"

#include <pugixml.hpp>

namespace platform {

constexpr int kMostLevels = 200;  // our own documents have four levels

static bool Convert(const pugi::xml_node& from, Xml& to, int depth) {
  to.name = from.name();
  for (const pugi::xml_attribute& attribute : from.attributes())
    to.attributes.emplace(attribute.name(), attribute.value());
  for (const pugi::xml_node& node : from.children()) {
    if (node.type() != pugi::node_element)
      to.text += node.value();  // plain or CDATA
    else if (depth == kMostLevels || !Convert(node, to.children.emplace_back(), depth + 1))
      return false;
  }
  to.text = std::string(Trimmed(to.text));
  return true;
}

Result<Xml> Xml::Parse(std::string_view text) {
  pugi::xml_document document;
  const pugi::xml_parse_result parsed = document.load_buffer(text.data(), text.size());
  if (!parsed) return Damaged("XML", parsed.description());
  Xml root;
  if (!Convert(document.document_element(), root, 0)) return Damaged("XML", "nested too deeply");
  return root;
}

const std::string* Xml::attribute(std::string_view wanted) const {
  const auto found = attributes.find(wanted);
  return found == attributes.end() ? nullptr : &found->second;
}

std::vector<Xml> Xml::all(std::string_view wanted) const {
  std::vector<Xml> found;
  std::copy_if(children.begin(), children.end(), std::back_inserter(found),
               [&](const Xml& child) { return child.name == wanted; });
  return found;
}

std::string Xml::textOf(std::string_view wanted) const {
  for (const Xml& child : children)
    if (child.name == wanted) return child.text;
  return "";
}

}  // namespace platform
