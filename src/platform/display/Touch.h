// What a pointer or finger does, as the display tree hears it.
//
// An event carries all current touches and travels from the touched object up to the stage; each object hears
// it once, through its onTouch. A touch belongs to the objects found where it began until it has ended, even
// when they change or move away. An event in which no touch belongs to an object means that the pointer has
// left it.
#pragma once

#include <optional>
#include <vector>

#include "platform/display/DisplayObject.h"

namespace platform {

enum class TouchPhase { HOVER, BEGAN, MOVED, STATIONARY, ENDED };

struct Touch {
  int id = -1;  // 0 and up
  TouchPhase phase = TouchPhase::HOVER;
  Point now, before;                      // on the stage
  std::vector<Ref<DisplayObject>> chain;  // the target first, the stage last

  Ref<DisplayObject> target() const { return chain.empty() ? nullptr : chain.front(); }
  bool isOn(const DisplayObject& object) const;
  bool isDown() const { return phase != TouchPhase::HOVER && phase != TouchPhase::ENDED; }
  Point position(const DisplayObject& space) const { return space.globalToLocal(now); }
  Point movement(const DisplayObject& space) const;
};

class TouchEvent {
 public:
  explicit TouchEvent(std::vector<Touch> touches) : fTouches(std::move(touches)) {}

  const std::vector<Touch>& touches() const { return fTouches; }
  // Those on an object or inside it; null when there is none.
  const Touch* touchOn(const DisplayObject& object, std::optional<TouchPhase> phase = {}) const;
  std::vector<Touch> touchesOn(const DisplayObject& object, std::optional<TouchPhase> phase = {}) const;

  void stop() { fIsStopped = true; }  // no other listener hears it
  bool isStopped() const { return fIsStopped; }

 private:
  std::vector<Touch> fTouches;
  bool fIsStopped = false;
};

}  // namespace platform
