/*
 * Keeps tokens in a plain list in which Add refuses a token that is there already, while SetValue
 * also takes in doubled ones.
 */
#include "ui/TokenList.h"

#include <algorithm>

namespace ui {

bool TokenList::Contains(std::string_view token) const {
  return std::find(fItems.begin(), fItems.end(), token) != fItems.end();
}

bool TokenList::Add(const std::string& token) {
  if (Contains(token)) return false;
  fItems.push_back(token);
  return true;
}

bool TokenList::Remove(const std::string& token) { return std::erase(fItems, token) > 0; }

void TokenList::Toggle(const std::string& token) {
  if (!Remove(token)) fItems.push_back(token);
}

std::string TokenList::Value() const {
  std::string all;
  for (const std::string& item : fItems) all += (&item == &fItems.front() ? "" : " ") + item;
  return all;
}

void TokenList::SetValue(std::string_view text) {
  // Two blanks in a row give an empty token between them, and an empty text gives one empty token.
  // The text must not point into the list's own strings, which go first.
  fItems.clear();
  for (size_t end; (end = text.find(' ')) != text.npos; text.remove_prefix(end + 1))
    fItems.emplace_back(text.substr(0, end));
  fItems.emplace_back(text);
}

}  // namespace ui
