// A rectangle in one colour.
#pragma once

#include "platform/display/DisplayObject.h"

namespace platform {

class Quad : public DisplayObject {
 public:
  Quad(double width, double height, uint32_t rgb = 0xFFFFFF)
      : fNaturalWidth(float(width)), fNaturalHeight(float(height)), fColour(rgb) {}

  // Of an image it is the tint, which multiplies: white changes nothing.
  uint32_t colour() const { return fColour; }
  void setColour(uint32_t rgb);

  void render(Painter& painter) override;
  const Properties& Table() const override;

 protected:
  Rect ownBounds() const override { return {0, 0, fNaturalWidth, fNaturalHeight}; }
  void SetNaturalSize(double width, double height);

 private:
  float fNaturalWidth, fNaturalHeight;
  uint32_t fColour;
};

}  // namespace platform
