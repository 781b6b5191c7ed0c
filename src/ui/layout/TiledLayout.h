// Equal tiles in lines: rows that follow each other downward, or columns that do so to the right. With
// paging, each view full of tiles is a page.
#pragma once

#include "ui/layout/ILayout.h"

namespace ui {

class TiledLayout : public ILayout {
 public:
  // Of an item in its tile; "justify" makes it as large as the tile.
  Literal TileHorizontalAlign() const { return fTileAlign.horizontal; }
  Literal TileVerticalAlign() const { return fTileAlign.vertical; }
  void SetTileHorizontalAlign(Literal value) { Change(fTileAlign.horizontal, value); }
  void SetTileVerticalAlign(Literal value) { Change(fTileAlign.vertical, value); }
  bool UseSquareTiles() const { return fUseSquareTiles; }
  void SetUseSquareTiles(bool value) { Change(fUseSquareTiles, value); }
  std::optional<Axis> Paging() const { return fPaging; }  // where the next page lies
  void SetPaging(std::optional<Axis> value) { Change(fPaging, value); }

  LayoutBoundsResult Layout(const std::vector<LayoutItem>& items, int itemCount,
                            const ViewPortBounds& bounds = {}) override;
  PerAxis<double> MeasureViewPort(int itemCount, const ViewPortBounds& bounds = {}) const override;
  IndexRange GetVisibleIndicesAtScrollPosition(const PerAxis<double>& scroll, const PerAxis<double>& view,
                                               int itemCount) const override;
  PerAxis<double> GetScrollPositionForItemIndexAndBounds(int index,
                                                         const PerAxis<double>& view) const override;

 protected:
  explicit TiledLayout(Axis alongLine)
      : ILayout(0, Align::CENTER, Align::TOP), fAlongLine(alongLine), fAcross(Across(alongLine)) {}

 private:
  struct Grid {
    PerAxis<double> tile;
    PerAxis<int> tiles;  // of a line, and lines of a page
    int PerPage() const { return tiles.horizontal * tiles.vertical; }
  };
  PerAxis<double> TileSize(const std::vector<LayoutItem>& items) const;
  Grid Divide(const PerAxis<double>& tile, const PerAxis<double>& view, int itemCount) const;
  double LengthOfTiles(const Grid& grid, Axis axis, int count) const;  // paddings included
  LayoutBoundsResult Fit(const Grid& grid, int itemCount, const ViewPortBounds& bounds) const;

  const Axis fAlongLine, fAcross;
  PerAxis<Literal> fTileAlign{Align::CENTER, Align::MIDDLE};
  std::optional<Axis> fPaging;
  bool fUseSquareTiles = true;
};

class TiledRowsLayout : public TiledLayout {
 public:
  TiledRowsLayout() : TiledLayout(Axis::HORIZONTAL) {}
};

class TiledColumnsLayout : public TiledLayout {
 public:
  TiledColumnsLayout() : TiledLayout(Axis::VERTICAL) {}
};

}  // namespace ui
