// A control's style names: each once, in the order in which they came.
#pragma once

#include <string>
#include <vector>

#include "util/util.h"

namespace ui {

using namespace util;

class TokenList {
 public:
  bool Add(const std::string& token);     // false when it is there already
  bool Remove(const std::string& token);  // false when it isn't there
  void Toggle(const std::string& token);
  bool Contains(std::string_view token) const;

  int Count() const { return int(fItems.size()); }
  const std::vector<std::string>& Items() const { return fItems; }

  // All of them with blanks between. What is set is cut at every blank and taken as it stands.
  std::string Value() const;
  void SetValue(std::string_view text);

 private:
  std::vector<std::string> fItems;
};

}  // namespace ui
