// An XML element as a plain value: the document's root, or any element below it. Comments are gone and texts
// are trimmed. A list of elements is a std::vector like any other, and == compares all that they hold.
#pragma once

#include <map>

#include "platform/data/Result.h"

namespace platform {

struct Xml {
  std::string name, text;
  std::map<std::string, std::string, std::less<>> attributes;
  std::vector<Xml> children;  // in order of the document

  static Result<Xml> Parse(std::string_view document);

  const std::string* attribute(std::string_view wanted) const;  // null when absent, which is not ""
  std::vector<Xml> all(std::string_view wanted) const;          // the children of that name
  std::string textOf(std::string_view wanted) const;  // of the first such child, "" when there is none

  friend bool operator==(const Xml&, const Xml&) = default;
};

}  // namespace platform
