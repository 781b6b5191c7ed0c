// A window that chooses its place on the stage. Gaps are distances from the edge, or from the middle.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class IStageAlignable {
 public:
  virtual ~IStageAlignable() = default;
  std::string HorizontalAlign = "center", VerticalAlign = "middle";
  int HorizontalGap = 0, VerticalGap = 0;
};

}  // namespace ui
