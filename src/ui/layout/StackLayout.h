// One item after the other: a column or a row.
#pragma once

#include "ui/layout/ILayout.h"

namespace ui {

class StackLayout : public ILayout {
 public:
  bool HasVariableItemDimensions() const override { return fHasVariableItemDimensions; }
  void SetHasVariableItemDimensions(bool value) { Change(fHasVariableItemDimensions, value); }
  void ResetVariableVirtualCache() override { fLengths.clear(); }

  LayoutBoundsResult Layout(const std::vector<LayoutItem>& items, int itemCount,
                            const ViewPortBounds& bounds = {}) override;
  PerAxis<double> MeasureViewPort(int itemCount, const ViewPortBounds& bounds = {}) const override;
  IndexRange GetVisibleIndicesAtScrollPosition(const PerAxis<double>& scroll, const PerAxis<double>& view,
                                               int itemCount) const override;
  PerAxis<double> GetScrollPositionForItemIndexAndBounds(int index,
                                                         const PerAxis<double>& view) const override;

 protected:
  explicit StackLayout(Axis along) : ILayout(10, Align::CENTER, Align::MIDDLE), fAlong(along) {}

 private:
  double KnownLength(int index) const;      // of an item, NaN when it hasn't been seen
  double Distance(int from, int to) const;  // between the beginnings of two items
  bool Measure(const LayoutItem& item);     // gives whether its length is news
  LayoutBoundsResult Fit(int itemCount, double length, double thickness, const ViewPortBounds& bounds) const;

  const Axis fAlong;
  bool fHasVariableItemDimensions = false;
  std::vector<double> fLengths;  // those seen, by index
};

class VerticalLayout : public StackLayout {
 public:
  VerticalLayout() : StackLayout(Axis::VERTICAL) {}
};

class HorizontalLayout : public StackLayout {
 public:
  HorizontalLayout() : StackLayout(Axis::HORIZONTAL) {}
};

}  // namespace ui
