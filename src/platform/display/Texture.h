// A picture that can be drawn: a whole page of pixels, or a region of one without a copy.
//
//   Ref<Texture> page = Make<Texture>(*bitmap);
//   Ref<Texture> pet = Make<Texture>(page, Rect{64, 0, 30, 20}, Rect{-5, -10, 40, 40});
//
// Lengths are units: pixels ÷ scale. A frame puts trimmed pixels back into their full picture: above they
// stand at (5, 10) of 40 × 40. Pixels are copied at once and travel to the GPU when they are first drawn, so
// that textures can be made before there is one. What was disposed is drawn as nothing, and so is every
// region of it.
#pragma once

#include <optional>
#include <string>

#include "platform/display/Geometry.h"
#include "util/util.h"

namespace platform {

using namespace util;

class Bitmap;
class PixelPage;

// Where which pixels stand in a picture, in units.
struct TexturePiece {
  float left = 0, top = 0, right = 0, bottom = 0;
  PagePart pixels;
};

class Texture : public Object {
 public:
  static constexpr int kMostPixels = 2048;  // a side of one that is drawn on

  explicit Texture(const Bitmap& bitmap, double scale = 1);
  explicit Texture(const Ref<Texture>& parent, std::optional<Rect> region = {},
                   std::optional<Rect> frame = {});
  static Ref<Texture> Empty();             // one shared transparent pixel
  static Ref<Texture> White();             // one shared white pixel
  static Ref<Texture> Circle(int radius);  // filled, white, with a smooth edge

  double width() const { return fFrame ? fFrame->width : fRegion.width; }
  double height() const { return fFrame ? fFrame->height : fRegion.height; }
  const Rect& region() const { return fRegion; }  // on the page
  const std::optional<Rect>& frame() const { return fFrame; }
  double scale() const { return fScale; }
  const Point& density() const { return fDensity; }  // pixels a unit
  int nativeWidth() const;                           // in pixels, as they lie in memory
  int nativeHeight() const;

  std::string source;  // a label for listings

  void upload(const Bitmap& bitmap);  // new pixels of the same size
  void upload(const Bitmap& part, int x, int y);
  Ref<Bitmap> picture() const;  // of the whole page; also once only the GPU has its pixels

  // For drawing.
  bool canDraw() const;
  const Ref<PixelPage>& page() const { return fPage; }
  const TexturePiece& piece() const { return fPiece; }
  TexturePiece pieceOf(const Rect& part) const;  // fractions of the picture, stretched over all of it

 protected:
  void DoDispose() override;
  Texture(Ref<PixelPage> page, double width, double height, double scale);

 private:
  void Measure();

  Ref<PixelPage> fPage;
  TexturePiece fPiece;
  Rect fRegion;
  std::optional<Rect> fFrame;
  double fScale;
  Point fDensity;
  bool fOwnsPage;
};

}  // namespace platform
