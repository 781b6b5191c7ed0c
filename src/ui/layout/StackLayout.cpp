#include "ui/layout/StackLayout.h"

namespace ui {

double StackLayout::KnownLength(int index) const {
  return fHasVariableItemDimensions && size_t(index) < fLengths.size() ? fLengths[size_t(index)] : NAN;
}

double StackLayout::Distance(int from, int to) const {
  const double typical = Typical()[fAlong];
  double distance = (to - from) * (typical + Gap());
  for (int i = from; i < to && size_t(i) < fLengths.size(); ++i)
    if (const double length = KnownLength(i); !std::isnan(length)) distance += length - typical;
  return distance;
}

bool StackLayout::Measure(const LayoutItem& item) {
  if (!UseVirtualLayout()) return false;
  if (!fHasVariableItemDimensions) {
    if (Typical()[fAlong] > 0) Stretch(*item.object, fAlong, Typical()[fAlong]);
    return false;
  }
  if (size_t(item.index) >= fLengths.size()) fLengths.resize(size_t(item.index) + 1, NAN);
  const double length = LengthOf(*item.object, fAlong);
  return !SameOrNaN(length, std::exchange(fLengths[size_t(item.index)], length));
}

// `length` counts a gap behind the last item too.
LayoutBoundsResult StackLayout::Fit(int itemCount, double length, double thickness,
                                    const ViewPortBounds& bounds) const {
  const Axis across = Across(fAlong);
  LayoutBoundsResult result;
  result.content[fAlong] = length - (itemCount > 0 ? Gap() : 0) + PaddingsAlong(fAlong);
  result.content[across] = thickness + PaddingsAlong(across);
  for (const Axis axis : kAxes) result.viewPort[axis] = bounds[axis].For(result.content[axis]);
  return result;
}

LayoutBoundsResult StackLayout::Layout(const std::vector<LayoutItem>& items, int itemCount,
                                       const ViewPortBounds& bounds) {
  const Axis across = Across(fAlong);
  double length = 0, thickness = UseVirtualLayout() ? Typical()[across] : 0;
  int next = 0;
  bool hasNews = false;
  for (const LayoutItem& item : items) {
    length += Distance(next, item.index);
    hasNews |= Measure(item);
    Place(*item.object, fAlong, PaddingBefore(fAlong) + length);
    length += LengthOf(*item.object, fAlong) + Gap();
    thickness = std::max(thickness, LengthOf(*item.object, across));
    next = item.index + 1;
  }
  length += Distance(next, itemCount);
  const LayoutBoundsResult result = Fit(itemCount, length, thickness, bounds);

  const double freeRoom = std::max(0.0, result.viewPort[fAlong] - result.content[fAlong]);
  const double lead = Align::Lead(AlignAlong(fAlong), freeRoom);
  const double breadth = result.viewPort[across] - PaddingsAlong(across);
  const Literal align = AlignAlong(across);
  for (const LayoutItem& item : items) {
    DisplayObject& object = *item.object;
    if (lead > 0) Place(object, fAlong, PlaceOf(object, fAlong) + lead);
    if (align == Align::JUSTIFY) Stretch(object, across, breadth);
    Place(object, across, PaddingBefore(across) + Align::Lead(align, breadth - LengthOf(object, across)));
  }
  if (hasNews) OnLayoutChange.dispatch(*this);
  return result;
}

PerAxis<double> StackLayout::MeasureViewPort(int itemCount, const ViewPortBounds& bounds) const {
  return Fit(itemCount, Distance(0, itemCount), Typical()[Across(fAlong)], bounds).viewPort;
}

IndexRange StackLayout::GetVisibleIndicesAtScrollPosition(const PerAxis<double>& scroll,
                                                          const PerAxis<double>& view, int itemCount) const {
  const double from = scroll[fAlong] - PaddingBefore(fAlong);
  if (!fHasVariableItemDimensions) return Window(from, view[fAlong], Typical()[fAlong] + Gap(), itemCount);
  IndexRange range;
  double end = 0;
  while (range.end < itemCount && end < from + view[fAlong]) {
    end += Distance(range.end, range.end + 1);
    if (end <= from) ++range.begin;
    ++range.end;
  }
  return range;
}

PerAxis<double> StackLayout::GetScrollPositionForItemIndexAndBounds(int index,
                                                                    const PerAxis<double>& view) const {
  const double length = Distance(index, index + 1) - Gap();
  PerAxis<double> position;
  position[fAlong] = PaddingBefore(fAlong) + Distance(0, index) - (view[fAlong] - length) / 2;
  return position;
}

}  // namespace ui
