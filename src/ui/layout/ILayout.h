// Places the items of a container: a list, a group, a header.
//
// In the virtual mode most items have no object, since a list makes renderers for those in view only. A
// layout then knows the others by their number and by the size of a typical one, and its work depends on the
// items in view alone, whatever their number.
#pragma once

#include "ui/Padded.h"
#include "ui/layout/Align.h"
#include "ui/layout/Room.h"

namespace ui {

struct LayoutItem {
  int index;
  Ref<DisplayObject> object;
};

struct IndexRange {
  int begin = 0, end = 0;
  bool Contains(int index) const { return begin <= index && index < end; }
  friend bool operator==(const IndexRange&, const IndexRange&) = default;
};

using ViewPortBounds = PerAxis<Room>;

struct LayoutBoundsResult {
  PerAxis<double> viewPort, content;  // the window, and all that can be scrolled through it
};

class ILayout : public Object, public Padded {
 public:
  double Gap() const { return fGap; }  // between neighbours
  void SetGap(double value) { Change(fGap, value); }
  // Of the items as one block. Across a single row or column, "justify" stretches each item.
  Literal HorizontalAlign() const { return fAlign.horizontal; }
  Literal VerticalAlign() const { return fAlign.vertical; }
  void SetHorizontalAlign(Literal value) { Change(fAlign.horizontal, value); }
  void SetVerticalAlign(Literal value) { Change(fAlign.vertical, value); }

  bool UseVirtualLayout() const { return fUseVirtualLayout; }
  void SetUseVirtualLayout(bool value) { Change(fUseVirtualLayout, value); }
  // Measured and set by the list, without a signal.
  double TypicalItemWidth() const { return fTypical.horizontal; }
  double TypicalItemHeight() const { return fTypical.vertical; }
  void SetTypicalItemWidth(double value) { fTypical.horizontal = value; }
  void SetTypicalItemHeight(double value) { fTypical.vertical = value; }

  Signal<ILayout&> OnLayoutChange;

  // For containers. `items` stand in order of their indices.
  virtual LayoutBoundsResult Layout(const std::vector<LayoutItem>& items, int itemCount,
                                    const ViewPortBounds& bounds = {}) = 0;
  virtual PerAxis<double> MeasureViewPort(int itemCount, const ViewPortBounds& bounds = {}) const = 0;
  // Those to be rendered: all in view, and as many at every position, so that renderers need only travel.
  virtual IndexRange GetVisibleIndicesAtScrollPosition(const PerAxis<double>& scroll,
                                                       const PerAxis<double>& view, int itemCount) const = 0;
  // The position that shows an item in the middle of the view; it may lie beyond the ends.
  virtual PerAxis<double> GetScrollPositionForItemIndexAndBounds(int index,
                                                                 const PerAxis<double>& view) const = 0;

  // Layouts whose items differ in size remember the sizes that they have seen.
  virtual bool HasVariableItemDimensions() const { return false; }
  virtual void ResetVariableVirtualCache() {}

 protected:
  ILayout(double gap, Literal horizontalAlign, Literal verticalAlign)
      : fGap(gap), fAlign{horizontalAlign, verticalAlign} {}

  template <class T>
  void Change(T& field, T value) {
    if (field == value) return;
    field = value;
    OnLayoutChange.dispatch(*this);
  }
  void PaddingChanged() override { OnLayoutChange.dispatch(*this); }

  const PerAxis<double>& Typical() const { return fTypical; }
  Literal AlignAlong(Axis axis) const { return fAlign[axis]; }

  // Of `count` places that follow each other at a distance of `step`, those to be rendered.
  static IndexRange Window(double from, double length, double step, int count);

 private:
  double fGap;
  PerAxis<Literal> fAlign;
  PerAxis<double> fTypical;
  bool fUseVirtualLayout = true;
};

}  // namespace ui
