// Shows an item that needs no tile of its own: its text, an icon, and an accessory at the right edge.
//
// Each comes from a member of the item, or from a function. A texture is shown as an image and a text as a
// label; a function may also make a display object, a new one for each call.
#pragma once

#include "platform/Timer.h"
#include "ui/list/GenericItemRenderer.h"

namespace ui {

class DefaultListItemRenderer : public GenericItemRenderer {
 public:
  struct Source {
    std::vector<std::string> fields;  // the first one that the item has
    std::function<Var(const Var& item)> function;
    Var Of(const Var& item) const;
  };
  // To be set before there is an item.
  Source LabelSource{{"Caption"}, {}};
  Source IconSource{{"IconTexture"}, {}};
  Source AccessorySource{{"AccessoryTexture", "AccessoryLabel"}, {}};
  bool UseStateDelayTimer = true;  // a finger that only begins to scroll doesn't make the item flash

  void Construct() override;
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;

 protected:
  void RenderItem() override;
  void SetCurrentState(const std::string& state) override;
  void AutoSizeIfNeeded() override;
  void LayoutContent() override;

 private:
  Ref<DisplayObject> Show(const Var& value);

  Ref<DisplayObject> fAccessory;
  platform::Timer fDelay{250, 1};
  std::string fDelayedState;
};

}  // namespace ui
