// Where a drawing rule finds what it needs: the picture, its sizes, the words of the wish and the palette.
#pragma once

#include "content/draw/Marks.h"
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

  // A small sign in the corner of an icon: a mark on a disc, or a picture.
  void Badge(const std::string& name, Box corner) const {
    static const std::map<std::string, std::string> colours = {
        {"plus", "green"}, {"up", "green"}, {"down", "water"}, {"turn-right", "water"}, {"cross", "red"}};
    const auto colour = colours.find(name);
    if (colour == colours.end()) return Put(name, corner, corner.w / 20);
    Clay disc = painter.Material(colour->second);
    disc.soft = corner.w / 7, disc.rimWidth = std::max(1.0, corner.w / 18), disc.shadow = corner.w / 24;
    Draw(shape::Disc(corner.x + corner.w / 2, corner.y + corner.h / 2, corner.w * 0.47), disc);
    Clay mark = painter.Material("white");
    mark.rim = disc.rim, mark.rimWidth = corner.w / 26, mark.shadow = 0, mark.soft = corner.w / 20;
    Draw(MarkShape(name, corner.Inset(corner.w * 0.24), corner.w * 0.17), mark);
  }
};

using Rules = std::map<std::string, void (*)(const Easel&)>;
extern const Rules kBoxRules, kIconRules, kMarkRules, kRaceRules, kViewRules;

}  // namespace content
