// The base of images that are put together from parts of one texture, so that a small one serves every size.
//
// Width and height say how large the image is; they never stretch it as a whole. The parts are cut anew when
// the image is next drawn after a change.
#pragma once

#include "platform/display/Texture.h"
#include "ui/UIControl.h"

namespace ui {

using platform::Texture;

class CutImage : public DisplayObject {
 public:
  double width() const override { return fWidth; }
  double height() const override { return fHeight; }
  void setWidth(double value) override { Change(fWidth, value); }
  void setHeight(double value) override { Change(fHeight, value); }
  void readjustSize();  // back to the texture's own size × textureScale

  double textureScale() const { return fTextureScale; }
  void setTextureScale(double value) { Change(fTextureScale, value); }
  uint32_t colour() const { return fColour; }  // a tint; white changes nothing
  void setColour(uint32_t rgb) { Change(fColour, rgb); }
  std::string smoothing() const;
  void setSmoothing(const std::string& name);

  void Construct() override { readjustSize(); }
  void render(platform::Painter& painter) override;
  const Properties& Table() const override;

 protected:
  explicit CutImage(double textureScale) : fTextureScale(textureScale) {}
  Rect ownBounds() const override { return {0, 0, fWidth, fHeight}; }

  // One stretch of the image along an axis, and the part of the texture it shows, in fractions.
  struct Stretch {
    double from, to, partFrom, partTo;
  };
  virtual const Ref<Texture>& Whole() const = 0;
  virtual std::vector<Stretch> Columns() const = 0;
  virtual std::vector<Stretch> Rows() const = 0;

  // Two ends that keep their size and what lies between them. Where there is no room for both they shrink by
  // the same length. `first` and `last` are parts of `whole`, shown at `scale`.
  static std::vector<Stretch> Slice(double length, double whole, double first, double last, double scale);

  template <class T>
  void Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    fIsOld = true;
    Changed();
  }

  template <class T>
  void Replace(Ref<T>& field, const Ref<T>& value) {
    if (!value) throw std::invalid_argument(ClassName<T>() + " of an image cannot be null");
    Change(field, value);
  }

 private:
  void Cut();

  double fWidth = 0, fHeight = 0, fTextureScale;
  uint32_t fColour = 0xFFFFFF;
  bool fIsSmooth = true, fIsOld = true;
  std::vector<platform::TexturePiece> fPieces;
};

}  // namespace ui
