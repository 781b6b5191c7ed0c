// A text with a caret and a selection, changed the way keys change it. Indices count 16-bit units; the caret
// never stands inside a character.
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

class EditedText {
 public:
  const std::u16string& text() const { return fText; }
  void setText(std::u16string text);

  int anchor() const { return fAnchor; }
  int caret() const { return fCaret; }
  int begin() const { return std::min(fAnchor, fCaret); }  // of the selection
  int end() const { return std::max(fAnchor, fCaret); }
  std::u16string selected() const { return fText.substr(size_t(begin()), size_t(end() - begin())); }
  void select(int anchor, int caret);

  // The next place for the caret in a direction, -1 or 1.
  int next(int direction, bool wholeWord) const;

  void replaceSelection(const std::u16string& with);

 private:
  int Clamped(int index) const;
  std::u16string fText;
  int fAnchor = 0, fCaret = 0;
};

}  // namespace platform
