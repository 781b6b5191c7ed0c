#include "ui/layout/ILayout.h"

namespace ui {

IndexRange ILayout::Window(double from, double length, double step, int count) {
  if (!(step > 0)) return {0, std::min(count, 1)};
  const double most = std::ceil(length / step) + 1;
  if (!(most < count)) return {0, count};
  const int begin = ToInt32(std::clamp(std::floor(from / step), 0.0, count - most));
  return {begin, begin + int(most)};
}

}  // namespace ui
