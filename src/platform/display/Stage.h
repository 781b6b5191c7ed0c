// The root of the display tree, in stage units.
#pragma once

#include "platform/display/Container.h"

namespace platform {

class Stage : public Container {
 public:
  Stage(double width, double height);

  double width() const override { return fWidth; }
  double height() const override { return fHeight; }
  void resize(double width, double height);
  uint32_t colour() const { return fColour; }
  void setColour(uint32_t rgb);

  Signal<> onResize;

  // The stage itself is hit wherever nothing else is.
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;

 private:
  double fWidth, fHeight;
  uint32_t fColour = 0xFFFFFF;
};

}  // namespace platform
