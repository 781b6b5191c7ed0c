// Where a drawing rule finds what it needs: the picture, its sizes, the words of the wish and the palette.
#pragma once

#include "content/draw/Painter.h"

namespace content {

// Sizes are reference units.
struct Easel {
  const Painter& painter;
  const Wish& wish;
  Picture& picture;
  double scale, w, h;

  std::string State() const { return wish.Choice("state", {"up", "down", "hover", "selected", "disabled"}); }
  bool IsDown() const { return State() == "down"; }

  // A pressed thing sinks, one under the pointer is brighter.
  Clay Material(const std::string& colour) const {
    Clay clay = painter.Material(State() == "disabled" ? "grey" : colour);
    if (State() == "hover") clay.fill = clay.fill.Lighter(0.28f);
    if (State() == "down") clay.fill = clay.fill.Darker(0.12f), clay.light *= -0.6;
    if (State() == "selected") clay.rim = painter.Material("gold").fill, clay.rimWidth = 2;
    return clay;
  }
  // The frame without the room that the shadow takes below.
  Box Body(double shadow = 1.5) const { return {0, IsDown() ? 1.0 : 0.0, w, h - (IsDown() ? 1 : shadow)}; }
  void Draw(const Shape& shape, const Clay& clay) const { Mould(picture, scale, shape, clay); }
  void Put(const std::string& thing, Box box, double shadow = 1) const {
    Place(picture, scale, painter.Thing(thing), box, {.shadow = shadow});
  }
};

using Rules = std::map<std::string, void (*)(const Easel&)>;
extern const Rules kBoxRules, kIconRules, kMarkRules, kViewRules;

}  // namespace content
