#include "platform/text/EditedText.h"

namespace platform {

int EditedText::Clamped(int index) const {
  index = std::clamp(index, 0, int(fText.size()));
  const bool isInside = index > 0 && (fText[size_t(index)] & 0xFC00) == 0xDC00;
  return isInside ? index - 1 : index;
}

void EditedText::setText(std::u16string text) {
  fText = std::move(text);
  select(fAnchor, fCaret);
}

void EditedText::select(int anchor, int caret) {
  fAnchor = Clamped(anchor);
  fCaret = Clamped(caret);
}

int EditedText::next(int direction, bool wholeWord) const {
  const int last = direction < 0 ? 0 : int(fText.size());
  const auto isBlank = [&](int at) { return fText[size_t(direction < 0 ? at - 1 : at)] <= ' '; };
  int at = fCaret;
  if (wholeWord) {
    while (at != last && isBlank(at)) at += direction;
    while (at != last && !isBlank(at)) at += direction;
  } else if (at != last) {
    at += direction;
    if (direction > 0 && Clamped(at) != at) ++at;
  }
  return Clamped(at);
}

void EditedText::replaceSelection(const std::u16string& with) {
  const int start = begin();
  fText.replace(size_t(start), size_t(end() - start), with);
  select(start + int(with.size()), start + int(with.size()));
}

}  // namespace platform
