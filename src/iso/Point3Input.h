// A place for the camera that people move without touching the world: A and Z zoom, and a pointer near an
// edge of the stage goes on in that direction.
//
//   place->Update();  // on every tick
//   engine->MoveCamera(place->x, place->y);
//   engine->SetCurrentZoom(place->z);
#pragma once

#include "iso/IsoProjection.h"
#include "platform/display/Stage.h"

namespace iso {

class Point3Input : public Object, public Point3 {
 public:
  explicit Point3Input(Ref<platform::Stage> stage, const Point3& place = {}, double hitArea = 22,
                       double speed = 4)
      : Point3(place), Speed(speed), fStage(std::move(stage)), fHitArea(hitArea) {}
  void Construct() override;

  void Update();
  double Speed, Zoom = 0.05;  // of each update

 private:
  double Direction(double at, double length) const;

  const Ref<platform::Stage> fStage;
  const double fHitArea;  // the width of the edges
  Point3 fVelocity{0, 0, 0};
};

}  // namespace iso
