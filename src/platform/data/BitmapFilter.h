// Effects on pictures in memory: for screenshots, characters and native texts. What reaches beyond the
// picture's edge is lost, so leave room.
#pragma once

#include "platform/data/Bitmap.h"

namespace platform {

// Each pixel becomes the mean of a box so many pixels wide and high; `quality` times.
void Blur(Bitmap& bitmap, double width, double height, int quality = 1);

// The picture's outline, moved, blurred and filled with a colour, laid behind the picture.
struct Shadow {
  double distance = 0, angle = 0;  // in degrees, clockwise from the right
  uint32_t colour = 0;
  double alpha = 1, blurX = 4, blurY = 4;
  double strength = 1;  // above 1 it is wider and harder
  int quality = 1;

  static Shadow Outline(uint32_t colour) { return {0, 0, colour, 1, 2, 2, 10}; }

  void castBy(Bitmap& bitmap) const;
  Rect reach(const Rect& content) const;  // what the shadow of such a content takes up, in whole pixels
};

}  // namespace platform
