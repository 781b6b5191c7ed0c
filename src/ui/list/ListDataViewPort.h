// The content of a list: makes renderers for the items in view, hands them on, and lays them out.
#pragma once

#include "ui/list/List.h"

namespace ui {

class ListDataViewPort : public UIControl, public IViewPort {
 public:
  explicit ListDataViewPort(List& list) : fList(list) {}

  void SetVisibleBounds(const ViewPortBounds& bounds) override { Change(fBounds, bounds, "size"); }
  const PerAxis<double>& VisibleSize() const { return fVisibleSize; }
  double ScrollStep(Axis axis) const override { return fTypicalSize[axis] + fList.Layout()->Gap(); }
  Ref<GenericItemRenderer> RendererAt(int index) const;  // null for an item out of view

  void FollowData();
  void FollowLayout();

 protected:
  void Draw() override;

 private:
  using Renderers = std::vector<Ref<GenericItemRenderer>>;
  Ref<GenericItemRenderer> MakeRenderer();
  void MeasureTypicalItem();
  IndexRange FindVisible() const;
  void HandOn(const IndexRange& visible, bool hasNewItems);
  void Arrange();
  void HearSelection(GenericItemRenderer& renderer);
  int Length() const { return fList.DataProvider() ? fList.DataProvider()->Length() : 0; }

  List& fList;
  Connection fDataChange, fItemUpdate, fLayoutChange;
  ViewPortBounds fBounds;
  PerAxis<double> fVisibleSize, fTypicalSize;

  IndexRange fVisible;
  Renderers fActive;  // one for each visible index
  Renderers fIdle;    // during a change
  std::vector<LayoutItem> fItems;
};

}  // namespace ui
