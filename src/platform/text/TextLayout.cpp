#include "platform/text/TextLayout.h"

namespace platform {

constexpr uint32_t kSelectionGround = 0xFF2F6FD0, kSelectionInk = 0xFFFFFF;

static bool IsLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }
static bool IsLineBreak(char16_t unit) { return unit == '\n' || unit == '\r'; }

TextLayout::TextLayout(std::u16string text, const TextFormat& format, int width, bool wraps)
    : fText(std::move(text)),
      fFormat(format),
      fFace(Fonts::Current().typeface(format.font, format.size, format.isBold, format.isItalic)),
      fOffsets(fText.size() + 1) {
  Break(width, wraps);
}

const Character* TextLayout::CharacterAt(int index) const {
  const char16_t unit = fText[size_t(index)], next = fText[size_t(index) + 1];
  if (IsLowSurrogate(unit) || IsLineBreak(unit)) return nullptr;
  char32_t code = unit == '\t' ? ' ' : unit;
  if (IsLowSurrogate(next)) code = 0x10000 + ((unit & 0x3FF) << 10 | (next & 0x3FF));
  const Character* character = fFace->character(code);
  return character ? character : fFace->character('?');
}

void TextLayout::Break(int width, bool wraps) {
  const int count = int(fText.size());
  int begin = 0, gap = 0, x = 0;  // the line so far, and behind which blank it may be broken
  for (int i = 0; i <= count; ++i) {
    const Character* character = i < count ? CharacterAt(i) : nullptr;
    const int advance = character ? character->advance : 0;
    if (wraps && advance > 0 && x + advance > width && i > begin && fText[size_t(i)] != ' ') {
      const int next = gap > begin ? gap : i;
      const int kept = next == i ? x : fOffsets[size_t(next)];
      Close(begin, next, kept, width);
      for (int moved = next; moved < i; ++moved) fOffsets[size_t(moved)] -= kept;
      x -= kept;
      begin = next;
    }
    fOffsets[size_t(i)] = x;
    x += advance;
    if (i == count || IsLineBreak(fText[size_t(i)])) {
      Close(begin, i, x, width);
      begin = i + 1;
      x = 0;
    } else if (fText[size_t(i)] == ' ') {
      gap = i + 1;
    }
  }
}

void TextLayout::Close(int begin, int end, int right, int width) {
  int last = end;  // blanks at the end don't count for the alignment
  while (last > begin && fText[size_t(last) - 1] == ' ') --last;
  const int room = std::max(0, width - (last < end ? fOffsets[size_t(last)] : right));
  const int x = fFormat.align == "center" ? room / 2 : fFormat.align == "right" ? room : 0;
  fLines.push_back({begin, end, x});
  fWidth = std::max(fWidth, right);
}

size_t TextLayout::LineOf(int index) const {
  const auto next = std::upper_bound(fLines.begin(), fLines.end(), index,
                                     [](int i, const Line& line) { return i < line.begin; });
  return next == fLines.begin() ? 0 : size_t(next - fLines.begin()) - 1;
}

size_t TextLayout::LineUnder(double y) const {
  return size_t(std::clamp(std::floor(y / lineHeight()), 0.0, double(fLines.size() - 1)));
}

TextSpan TextLayout::lineAt(int index) const {
  const size_t number = LineOf(index);
  const Line& line = fLines[number];
  const bool isWrapped = number + 1 < fLines.size() && fLines[number + 1].begin == line.end;
  return {line.begin, line.end - isWrapped};  // the gap at a wrapped line's end is the next one's begin
}

Rect TextLayout::boundsOf(int index) const {
  const size_t number = LineOf(index);
  const Line& line = fLines[number];
  const Character* character = index < line.end ? CharacterAt(index) : nullptr;
  return {double(line.x + fOffsets[size_t(index)]), double(int(number) * lineHeight()),
          double(character ? character->advance : 0), double(lineHeight())};
}

int TextLayout::caretAt(const Point& point) const {
  const Line& under = fLines[LineUnder(point.y)];
  const auto [begin, end] = lineAt(under.begin);
  for (int i = begin; i < end; ++i) {
    const Rect bounds = boundsOf(i);
    if (bounds.width > 0 && point.x < bounds.x + bounds.width / 2) return i;
  }
  return end;
}

void Fill(Bitmap& bitmap, const Rect& area, uint32_t argb) {
  const Rect seen = area.intersection({0, 0, double(bitmap.width()), double(bitmap.height())});
  for (int y = int(seen.y); y < int(seen.bottom()); ++y)
    std::fill(bitmap.row(y) + int(seen.x), bitmap.row(y) + int(seen.right()), argb);
}

void TextLayout::draw(Bitmap& bitmap, const Point& origin, const std::vector<Colour>& colours,
                      TextSpan selected, TextSpan underlined) const {
  const int left = int(origin.x), top = int(origin.y);
  const size_t first = LineUnder(-origin.y), last = LineUnder(bitmap.height() - origin.y);
  auto colour = colours.begin();
  for (size_t number = first; number <= last; ++number) {
    const Line& line = fLines[number];
    const int baseline = top + int(number) * lineHeight() + fFace->ascent();
    for (int i = line.begin; i < line.end; ++i) {
      while (colour != colours.end() && colour->from <= i) ++colour;
      const Character* character = CharacterAt(i);
      if (!character) continue;
      uint32_t ink = colour == colours.begin() ? fFormat.colour : colour[-1].rgb;
      Rect place = boundsOf(i);
      place.x += left;
      place.y += top;
      if (selected.contains(i)) {
        Fill(bitmap, place, kSelectionGround);
        ink = kSelectionInk;
      }
      DrawCharacter(bitmap, *character, int(place.x), baseline, 0xFF000000 | ink);
      if (fFormat.isUnderlined || underlined.contains(i))
        Fill(bitmap, {place.x, baseline + 1.0, place.width, 1}, 0xFF000000 | ink);
    }
  }
}

}  // namespace platform
