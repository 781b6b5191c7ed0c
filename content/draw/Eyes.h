// The eyes of the source animals are plain dots. Here they get a gleam and a warm cheek, and can close.
#pragma once

#include "content/draw/Picture.h"
#include "content/tool/Tables.h"

namespace content {

struct Eye {
  double x, y, width, height;  // in pixels of the animal, cut to what is visible
};

std::vector<Eye> EyesOf(const Row& animal);
void Open(Picture& animal, const std::vector<Eye>& eyes);
void Close(Picture& animal, const Eye& eye, double closed);  // 0.5 is half closed

}  // namespace content
