/*
 * Turns a text, its colours and its scroll position into a picture, as late as possible. A visible
 * change ends in Refresh, which drops the layout and marks the picture as old; the layout is made
 * again when next asked for, the picture at the next render.
 */
#include "platform/native/TextField.h"

#include "platform/data/BitmapFilter.h"
#include "platform/display/Painter.h"
#include "platform/display/Texture.h"
#include "platform/text/Markup.h"

namespace platform {

constexpr int kGutter = 2;

void TextField::Construct() {
  DisplayObject::Construct();
  Keep(onAddedToStage.add([this] {
    const Ref<NativeStage> native = As<NativeStage>(stage());
    if (!native) return;
    // The stage tells all its wheel listeners, so the field checks for itself whether the pointer
    // is over it. A delta of 40, away from the user, lowers the scroll by 40 and so shows earlier
    // lines.
    fWheel = native->onWheel.add(WhileAlive(this, [this](const Point& at, double delta) {
      if (visible() && ownBounds().contains(globalToLocal(at))) ScrollTo({fScroll.x, fScroll.y - delta});
    }));
  }));
  Keep(onRemovedFromStage.add([this] { fWheel = {}; }));
}

void TextField::setText(const std::string& text) {
  // The same text is no reason to stop while colours from markup remain, since plain text has to
  // drop them.
  if (fColours.empty() && text == this->text()) return;
  fText.setText(Utf16(text));
  fColours.clear();
  Refresh();
}

const Properties& TextField::Table() const {
  static const Properties t =
      Extend(DisplayObject::Table(), {Prop("Text", &TextField::text, &TextField::setText)});
  return t;
}

void TextField::setMarkup(const std::string& markup) {
  ColouredText read = ReadMarkup(markup, fFormat.colour);
  fText.setText(std::move(read.text));
  fColours = std::move(read.colours);
  Refresh();
}

void TextField::Refresh() {
  fLayout = std::nullopt;
  fIsPictureOld = true;
  Changed();
}

std::u16string TextField::ShownText() const {
  // One star for each 16-bit unit keeps positions in the shown text equal to those in the real
  // one.
  return fIsPassword ? std::u16string(fText.text().size(), '*') : fText.text();
}

const TextLayout& TextField::Layout() const {
  if (!fLayout) fLayout.emplace(ShownText(), fFormat, int(fWidth) - 2 * kGutter, fWrapsWords);
  return *fLayout;
}

Point TextField::Origin() const { return {kGutter - fScroll.x, kGutter - fScroll.y}; }

void TextField::ScrollTo(const Point& scroll) {
  const auto within = [](double value, double room) { return std::clamp(value, 0.0, std::max(0.0, room)); };
  // A layout 300 high in a field of 100 can scroll by 300 + 4 - 100 = 204; one that fits stays at
  // 0.
  Change(fScroll, {within(scroll.x, Layout().width() + 2 * kGutter - width()),
                   within(scroll.y, Layout().height() + 2 * kGutter - height())});
}

std::optional<Rect> TextField::characterBounds(int index) const {
  if (index < 0 || index >= int(fText.text().size())) return std::nullopt;
  Rect bounds = Layout().boundsOf(index);
  bounds.x += Origin().x;
  bounds.y += Origin().y;
  return bounds;
}

void TextField::DrawText(Bitmap& bitmap, const Point& origin) const {
  Layout().draw(bitmap, origin, fColours);
}

void TextField::drawInto(Bitmap& bitmap) const {
  if (fBackground)
    for (int y = 0; y < bitmap.height(); ++y)
      std::fill_n(bitmap.row(y), bitmap.width(), 0xFF000000 | *fBackground);
  if (!fOutline) return DrawText(bitmap, Origin());
  // The text gets a bitmap of its own so that the outline follows the letters; cast from the
  // filled background it would follow the field's edges.
  Bitmap outlined(bitmap.width(), bitmap.height());
  DrawText(outlined, Origin());
  Shadow{0, 0, *fOutline, 1, 4, 4, 10}.castBy(outlined);
  bitmap.draw(outlined);
}

void TextField::render(Painter& painter) {
  const int width = int(this->width()), height = int(this->height());
  // Leaving before the exchange keeps the picture marked as old, so it is drawn once the size is
  // usable.
  if (!Bitmap::isSize(width, height)) return;
  if (std::exchange(fIsPictureOld, false)) {
    Bitmap bitmap(width, height);
    drawInto(bitmap);
    if (fPicture && fPicture->nativeWidth() == width && fPicture->nativeHeight() == height)
      fPicture->upload(bitmap);
    else
      fPicture = Make<Texture>(bitmap);
  }
  painter.snapToPixels();
  painter.quad(*fPicture, fPicture->piece(), {});
}

}  // namespace platform
