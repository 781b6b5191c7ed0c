// Holds other display objects, drawn in order from the bottom. It owns its children.
#pragma once

#include <optional>
#include <vector>

#include "platform/display/DisplayObject.h"

namespace platform {

class Container : public DisplayObject {
 public:
  ~Container() override;

  // A child with another parent moves here; one that is here already only changes its place, without a
  // notice.
  void addChild(const Ref<DisplayObject>& child) { addChildAt(child, int(fChildren.size())); }
  virtual void addChildAt(const Ref<DisplayObject>& child, int index);
  virtual void removeChild(const Ref<DisplayObject>& child, bool dispose = false);
  void removeChildren(bool dispose = false);
  void setChildIndex(const Ref<DisplayObject>& child, int index);
  // All at once: these from the bottom, the other children above them as they stand.
  void setOrder(const std::vector<Ref<DisplayObject>>& lowest);

  int numChildren() const { return int(fChildren.size()); }
  const Ref<DisplayObject>& getChildAt(int index) const { return fChildren.at(size_t(index)); }
  // Copy it where a walk over it may change it.
  const std::vector<Ref<DisplayObject>>& children() const { return fChildren; }
  int indexOf(const DisplayObject& child) const;     // -1 when it is no child
  bool contains(const DisplayObject& object) const;  // itself and every descendant

  // Limits drawing, bounds and touches; in own coordinates. Nested ones intersect.
  const std::optional<Rect>& clipRect() const { return fClipRect; }
  void setClipRect(std::optional<Rect> rect);

  Rect getBounds(const DisplayObject* space) const override;
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  void render(Painter& painter) override;

 protected:
  void DoDispose() override;

 private:
  void Detach(DisplayObject& child);
  static void PlaceOn(Stage* stage, DisplayObject& object);
  static void TellOfJoining(const Ref<DisplayObject>& object);
  static void TellOfLeaving(DisplayObject& object);
  std::vector<Ref<DisplayObject>> fChildren;
  std::optional<Rect> fClipRect;
};

using Sprite = Container;

}  // namespace platform
