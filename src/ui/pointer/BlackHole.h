// The spotlight: dims the stage but for a round hole, and takes every touch outside of it. The hole stays
// over its target.
#pragma once

#include "platform/FrameClock.h"
#include "platform/display/Image.h"
#include "platform/display/RenderTexture.h"
#include "ui/pointer/IndicatorTarget.h"

namespace ui {

class BlackHole : public platform::Image, public platform::Animatable {
 public:
  // With `followsStage` it is as large as the stage that it is on.
  BlackHole(uint32_t rgb, double alpha, double width, double height, int radius, bool followsStage = true);

  void SetHelperTarget(const std::string& helperId, double offsetX = 0, double offsetY = 0);  // "" = none
  const Point& HoleTarget() const { return fCentre; }                                         // on the stage
  void SetHoleTarget(const Point& centre);
  int HoleRadius() const { return fRadius; }
  void SetHoleRadius(int radius);

  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  void Construct() override;
  void advanceTime(double seconds) override;  // three times a second

 protected:
  void DoDispose() override;

 private:
  void Resize(double width, double height);
  void Draw();

  const Ref<platform::Quad> fVeil;
  const Ref<platform::Image> fHole;
  Ref<platform::RenderTexture> fPicture;
  const bool fFollowsStage;
  int fRadius;
  Point fCentre, fOffset;
  std::string fHelperId;
  Connection fResize, fLost;
};

}  // namespace ui
