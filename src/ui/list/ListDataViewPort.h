// The content of a list: makes renderers for the items in view, hands them on, and lays them out.
#pragma once

#include "ui/list/List.h"

namespace ui {

class ListDataViewPort : public UIControl, public IViewPort {
 public:
  ListDataViewPort(List& list, Scroller& scroller) : fList(list), fScroller(scroller) {}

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
  PerAxis<double> Position() const;
  int Length() const { return fList.DataProvider() ? fList.DataProvider()->Length() : 0; }

  List& fList;
  Scroller& fScroller;
  Connection fDataChange, fItemUpdate, fLayoutChange;
  ViewPortBounds fBounds;
  PerAxis<double> fVisibleSize, fTypicalSize;
  PerAxis<double> fPosition;  // that was drawn last

  IndexRange fVisible;
  IndexRange fArranged;  // whose renderers still stand where they were seen
  Renderers fActive;     // one for each visible index
  Renderers fIdle;       // during a change
  std::vector<LayoutItem> fItems;
};

}  // namespace ui
