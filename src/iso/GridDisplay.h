// A layer of the world: a grid of square cells on which entities stand, seen through a projection.
//
//   layer->addChild(building);  // an IIsoDisplay; it joins at its point
//
// What is lower on the screen is drawn later, whatever the order of adding. Only what can be seen is
// drawn, and touches go to the topmost that was touched. Display objects that are no entities lie above all
// others.
#pragma once

#include "iso/DepthOrder.h"
#include "platform/display/Container.h"

namespace iso {

class GridDisplay : public platform::Container {
 public:
  using Type = IsoProjection::Type;
  GridDisplay(int columns, int rows, double cellWidth, double cellHeight, Type type = Type::ISOMETRIC)
      : fColumns(columns),
        fRows(rows),
        fCellSize(int(cellHeight)),
        fProjection(type, cellWidth, cellHeight) {}
  ~GridDisplay() override;

  int Columns() const { return fColumns; }
  int Rows() const { return fRows; }
  int CellSize() const { return fCellSize; }
  bool Contains(const Cell& cell) const {
    return cell.x >= 0 && cell.y >= 0 && cell.x < fColumns && cell.y < fRows;
  }

  const IsoProjection& Projection() const { return fProjection; }
  Point3 ToLayerPt(const Cell& cell) const {
    return {double(cell.x) * fCellSize, double(cell.y) * fCellSize};
  }
  Cell FromLayerPt(const Point3& point) const {
    return {ToInt32(point.x / fCellSize), ToInt32(point.y / fCellSize)};
  }
  Point LayerToScreen(const Point3& point) const {  // onto the stage
    return localToGlobal(fProjection.LayerToScreen(point));
  }
  Point3 ScreenToLayer(const Point& onStage) const {
    return fProjection.ScreenToLayer(globalToLocal(onStage));
  }

  // The entity with this name, of several the one that came last; null when there is none.
  Ref<IIsoDisplay> GetByName(const std::string& name) const;
  // In the order of drawing, the lowest first.
  std::vector<Ref<DisplayObject>> InDrawingOrder();

  // How much of the camera's way it goes, for what is far away. See IsoEngine.
  void SetMoveRatio(double x, double y) { fMoveRatio = {x, y}; }
  void MoveTo(double x, double y);

  void addChildAt(const Ref<DisplayObject>& child, int index) override;
  void removeChild(const Ref<DisplayObject>& child, bool dispose = false) override;
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  void render(platform::Painter& painter) override;

 private:
  friend class IIsoDisplay;
  int DepthOf(const IIsoDisplay& entity) const { return fOrder.Entries()[entity.fPlace].key.ownDepth; }
  bool Measure(IIsoDisplay& entity);  // true when its place in the order has changed
  DepthOrder::Key KeyOf(const IIsoDisplay& entity, const Rect& bounds) const;

  const int fColumns, fRows, fCellSize;
  const IsoProjection fProjection;
  Point fMoveRatio{1, 1};
  DepthOrder fOrder;
};

}  // namespace iso
