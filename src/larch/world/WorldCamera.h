// How the player looks at the world: drags it, zooms it with the wheel or two fingers, or lets the camera
// glide to a place. The middle of the view never leaves the land.
#pragma once

#include "iso/IsoEngine.h"
#include "platform/Tween.h"
#include "platform/display/Pinch.h"

namespace larch {

using namespace util;
using platform::Point, platform::Touch, platform::TouchEvent, platform::TouchPhase;

class WorldCamera : public iso::IsoEngine {
 public:
  static constexpr double ZOOM_STEP = 0.0625, LARGEST_ZOOM = 1.4, SMALLEST_ZOOM = 0.35;
  bool ZoomIn(double step = ZOOM_STEP);  // false when it is the largest, and during the tutorial
  bool ZoomOut(double step = ZOOM_STEP);

  // To a point of the unzoomed picture. 0 seconds jump.
  void MoveCameraTo(const Point& place, double seconds = 0);
  void CancelMoveCamera();

  bool AllowDrag = true;  // taps work either way

  void Construct() override;

 protected:
  void DoDispose() override;
  void OnTouch(TouchEvent& event) override;
  virtual Point KeptInside(const Point& camera) const = 0;
  bool IsPinching() const { return fIsPinching; }
  void EndPinch() { fIsPinching = false; }

 private:
  bool Zoom(double step, bool canZoom);
  void TurnWheel(const Point& inWindow, double delta);
  void HandlePinch(const platform::Pinch::Change& change);

  Ref<platform::Tween> fGlide;
  Ref<platform::Pinch> fPinch;
  bool fIsPinching = false;
};

}  // namespace larch
