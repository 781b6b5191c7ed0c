// A text on the native stage, to read and to click on; InputField takes typing as well.
//
// The text stands 2 pixels inside the field's edges. Positions in it count 16-bit units.
#pragma once

#include "platform/native/NativeStage.h"
#include "platform/text/EditedText.h"
#include "platform/text/TextLayout.h"

namespace platform {

class Texture;

class TextField : public DisplayObject, public Clickable {
 public:
  void Construct() override;

  std::string text() const { return Utf8(fText.text()); }
  void setText(const std::string& text);
  void setMarkup(const std::string& markup);  // see ReadMarkup

  const TextFormat& format() const { return fFormat; }
  void setFormat(const TextFormat& format) { Change(fFormat, format); }
  void setBackground(std::optional<uint32_t> rgb) { Change(fBackground, rgb); }
  void setOutline(std::optional<uint32_t> rgb) { Change(fOutline, rgb); }
  void setWrapsWords(bool value) { Change(fWrapsWords, value); }
  bool isPassword() const { return fIsPassword; }
  void setIsPassword(bool value) { Change(fIsPassword, value); }

  // What is too long for the field moves with the wheel.
  double width() const override { return fWidth; }
  double height() const override { return fHeight; }
  void setWidth(double value) override { Change(fWidth, value); }
  void setHeight(double value) override { Change(fHeight, value); }

  const Properties& Table() const override;

  std::optional<Rect> characterBounds(int index) const;

  // Draws the field as it looks now.
  void drawInto(Bitmap& bitmap) const;
  void render(Painter& painter) override;

 protected:
  Rect ownBounds() const override { return {0, 0, width(), height()}; }
  template <class T>
  void Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    Refresh();
  }
  void Refresh();  // after every change that can be seen

  virtual std::u16string ShownText() const;
  virtual void DrawText(Bitmap& bitmap, const Point& origin) const;
  const TextLayout& Layout() const;
  Point InText(const Point& local) const { return {local.x - Origin().x, local.y - Origin().y}; }
  Point Origin() const;                // of the text in the field
  void ScrollTo(const Point& scroll);  // as far as the text goes

  EditedText fText;
  std::vector<TextLayout::Colour> fColours;
  Point fScroll;

 private:
  TextFormat fFormat;
  std::optional<uint32_t> fBackground, fOutline;
  double fWidth = 100, fHeight = 100;
  bool fWrapsWords = false, fIsPassword = false;
  mutable std::optional<TextLayout> fLayout;  // none after a change
  Connection fWheel;
  Ref<Texture> fPicture;
  bool fIsPictureOld = true;
};

}  // namespace platform
