// Effects over an object's picture. Many objects may share one filter: what it keeps belongs to the object.
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

class DisplayObject;
class Gpu;
class Painter;

class Filter : public Object {
 public:
  virtual void draw(Painter& painter, DisplayObject& object) = 0;  // in the object's place
};

// Takes the colours away: 0 leaves grey, 1 everything.
class SaturationFilter : public Filter {
 public:
  explicit SaturationFilter(double saturation) : fSaturation(saturation) {}
  void draw(Painter& painter, DisplayObject& object) override;

 private:
  double fSaturation;
};

// A soft edge around the object. It is drawn once and kept until the object's picture changes.
class GlowFilter : public Filter {
 public:
  // Above 1, `alpha` makes the edge firmer. A coarser resolution is cheaper and reaches farther.
  explicit GlowFilter(uint32_t rgb, double alpha = 1, double blur = 1, double resolution = 1)
      : fColour(rgb), fAlpha(alpha), fBlur(blur), fResolution(resolution) {}
  void draw(Painter& painter, DisplayObject& object) override;

 private:
  struct Kept;
  void Refresh(Kept& kept, Painter& painter, DisplayObject& object) const;
  void Paint(Kept& kept, Gpu& gpu, double width, double height, const std::function<void()>& show) const;

  uint32_t fColour;
  double fAlpha, fBlur, fResolution;
};

}  // namespace platform
