#include "iso/IsoProjection.h"

namespace iso {

// A little above √2, so that whole cells fall on whole pixels and not just short of them.
constexpr double kIsometricScale = 1.4142137000082988;
constexpr double kOrthogonalScale = 1.24;
constexpr double kSine = 0.7071067811865475, kCosine = 0.7071067811865476;  // of an eighth of a turn

static Matrix MatrixOf(IsoProjection::Type type) {
  if (type == IsoProjection::Type::ORTHOGONAL) return {kOrthogonalScale, 0, 0, kOrthogonalScale};
  constexpr double x = kIsometricScale, y = kIsometricScale * 0.5;
  return {kCosine * x, kSine * y, -kSine * x, kCosine * y};
}

IsoProjection::IsoProjection(Type type, double cellWidth, double cellHeight)
    : fForward(MatrixOf(type) * Matrix{1, 0, 0, 1, -cellWidth, cellHeight}), fBack(fForward.inverted()) {}

}  // namespace iso
