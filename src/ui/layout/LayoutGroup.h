// Places its children by a layout and is as large as they need. Without a layout they stay where they are.
#pragma once

#include "ui/UIControl.h"
#include "ui/layout/ILayout.h"
#include "ui/popup/IPopupContent.h"

namespace ui {

class LayoutGroup : public UIControl, public IPopupContent {
 public:
  const Ref<ILayout>& Layout() const { return fLayout; }
  void SetLayout(Ref<ILayout> layout);  // stays out of its virtual mode from now on
  bool ClipContent() const { return fClipContent; }
  void SetClipContent(bool value);
  void ReadjustLayout() { Invalidate("layout"); }  // for changes of children that are no controls

  void addChildAt(const Ref<DisplayObject>& child, int index) override;
  void removeChild(const Ref<DisplayObject>& child, bool dispose = false) override;

 protected:
  void Draw() override;

 private:
  PerAxis<double> Arrange();  // gives the size that it takes

  Ref<ILayout> fLayout;
  Connection fLayoutChange;
  struct Child {
    Weak<DisplayObject> object;
    Connection resize, layoutData;
  };
  std::vector<Child> fControls;  // the children whose changes are followed
  bool fClipContent = false;
};

}  // namespace ui
