// The drawing rules for boxes, bars and the pieces of panels.
#include "content/draw/Easel.h"

namespace content {

namespace {

void DrawBox(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.soft = 2.5;
  easel.Draw(shape::RoundBox(easel.Body(), easel.wish.Number("radius", 7)), clay);
}

// Painted metal that mirrors the lamp.
void DrawPlate(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  const bool isFlat = easel.IsDown() || easel.State() == "disabled";
  clay.soft = 2.5;
  clay.sheen = isFlat ? 0.1 : 0.34;
  clay.gloss = isFlat ? 0.04 : 0.2;
  easel.Draw(shape::RoundBox(easel.Body(2), easel.wish.Number("radius", 7)), clay);
}

// A tab hangs together with the panel below it: no lower edge.
void DrawTab(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.shadow = 0;
  easel.Draw(shape::RoundBox({0, 1, easel.w, easel.h + 20}, 11), clay);
}

void DrawPill(const Easel& easel) {
  const double margin = easel.wish.Number("margin", 0);
  const Box body = easel.Body(2).Inset(margin);
  Clay clay = easel.Material(easel.wish.First());
  clay.soft = std::clamp(body.h / 8, 2.5, 6.0);
  clay.sheen = easel.IsDown() ? 0.05 : 0.14;
  clay.gloss = easel.IsDown() || easel.State() == "disabled" ? 0 : 0.16;
  clay.shadow = easel.IsDown() ? 0.5 : 1.2;
  easel.Draw(shape::RoundBox(body, body.h / 2), clay);
}

// A field pressed into what it lies on.
void DrawPanel(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.light = -0.35;
  clay.soft = 3;
  clay.shadow = 0;
  easel.Draw(shape::RoundBox({0, 0, easel.w, easel.h}, easel.wish.Number("radius", 8)), clay);
}

// The window of a popup: a frame around the panel.
void DrawForm(const Easel& easel) {
  const double radius = easel.wish.Number("radius", 8);
  Clay frame = easel.painter.Material("bar");
  frame.shadow = 0;
  frame.soft = 2;
  easel.Draw(shape::RoundBox({0, 0, easel.w, easel.h}, radius), frame);
  Clay paper = easel.Material(easel.wish.First());
  paper.rim = frame.rim.Mixed(frame.fill, 0.5f);
  paper.rimWidth = 1;
  paper.light = 0;
  paper.shadow = 0;
  easel.Draw(shape::RoundBox(Box{0, 0, easel.w, easel.h}.Inset(4), std::max(2.0, radius - 3)), paper);
}

// The ground of shop tiles: paper that darkens a little toward its edge.
void DrawTile(const Easel& easel) {
  Clay clay = easel.Material("sheet");
  if (easel.State() == "hover") clay = easel.painter.Material("card");
  if (easel.State() == "down") clay = easel.painter.Material("pressed");
  clay.rim = easel.painter
                 .Material(easel.State() == "hover"      ? "orange"
                           : easel.State() == "disabled" ? "grey"
                                                         : "card")
                 .rim;
  clay.soft = 9;
  clay.light = 0.3;
  clay.shadow = 0;
  easel.Draw(shape::RoundBox({0, 0, easel.w, easel.h}, easel.wish.Number("radius", 12)), clay);
}

void DrawRibbon(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.soft = 2;
  easel.Draw(shape::RoundBox(easel.Body(), 4), clay);
}

// A panel is a body without a lower edge, above pieces that are laid side by side.
void DrawFrame(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First() == "bg" ? "card" : "sheet");
  clay.rim = easel.painter.Material("sheet").rim;
  clay.shadow = 0;
  clay.soft = 2.5;
  const std::string side = easel.wish.Choice("side", {"", "left", "mid", "right"});
  Box box{0, 0, easel.w, easel.h + 20};
  if (!side.empty()) {
    box.y -= 20;
    if (side != "left") box.x -= 20, box.w += 20;
    if (side != "right") box.w += 20;
  }
  easel.Draw(shape::RoundBox(box, 9), clay);
}

void DrawKnob(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.shadow = 0;
  clay.soft = 2;
  easel.Draw(shape::RoundBox({0, 0, easel.w, easel.h}, easel.w / 2), clay);
}

// A groove. With one end it is open toward its other half.
void DrawTrack(const Easel& easel) {
  Clay clay = easel.painter.Material("field");
  clay.light = -0.4;
  clay.shadow = 0;
  const std::string end = easel.wish.Choice("ends", {"both", "left", "right", "top", "bottom"});
  Box box{0, 0, easel.w, easel.h};
  if (end == "left") box.w += 20;
  if (end == "right") box.x -= 20, box.w += 20;
  if (end == "top") box.h += 20;
  if (end == "bottom") box.y -= 20, box.h += 20;
  easel.Draw(shape::RoundBox(box, 6.5), clay);
}

void DrawTitle(const Easel& easel) {
  Clay clay = easel.Material(easel.wish.First());
  clay.soft = 4;
  clay.sheen = 0.2;
  easel.Draw(shape::RoundBox(easel.Body(2), easel.wish.Number("radius", 10)), clay);
}

void DrawGroove(const Easel& easel) {
  Clay clay = easel.painter.Material("track");
  clay.light = -0.5;
  clay.shadow = 0;
  clay.soft = std::max(2.0, easel.h / 10);
  easel.Draw(
      shape::RoundBox({0, 0, easel.w, easel.h}, easel.wish.Number("radius", std::min(easel.h / 2, 24.0))),
      clay);
}

void DrawFilling(const Easel& easel) {
  Clay clay = easel.painter.Material(easel.wish.First());
  clay.fill = clay.fill.Mixed(clay.rim, 0.18f);
  clay.shadow = 0;
  clay.sheen = 0.35;
  clay.soft = std::max(2.0, easel.h / 10);
  const double inset = easel.h > 20 ? 4 : 1.5;
  easel.Draw(shape::RoundBox({inset, inset, easel.w - 2 * inset, easel.h - 2 * inset},
                             easel.wish.Number("radius", easel.h / 2 - inset)),
             clay);
}

// A light seam along the inner side of an edge.
void DrawSeam(const Easel& easel, Box box, double radius) {
  Clay thread = easel.painter.Material("field");
  thread.shadow = 0, thread.rimWidth = 0, thread.light = 0;
  Shape seam = shape::RoundBox(box.Inset(6), radius - 6);
  seam.lineWidth = 2;
  easel.Draw(seam, thread);
}

// The strip at the top of the screen, with a scalloped lower edge like an awning.
void DrawHeader(const Easel& easel) {
  const int flaps = 2 * int(std::round(easel.w / 40));  // so that it can be repeated
  const double pitch = easel.w / flaps, edge = easel.h - 15;
  for (int i = 0; i < flaps; i++) {
    Clay flap = easel.painter.Material(i % 2 ? "sheet" : "bar");
    flap.rim = easel.painter.Material("bar").rim;
    flap.shadow = 1;
    easel.Draw(shape::RoundBox({i * pitch, edge - 20, pitch, 32}, 9), flap);
  }
  Clay clay = easel.painter.Material("bar");
  clay.sheen = 0.18;
  clay.shadow = 1.5;
  const Box bar{-20, -20, easel.w + 40, edge + 20};
  easel.Draw(shape::RoundBox(bar, 4), clay);
  DrawSeam(easel, bar, 7);
}

// The same with the pattern of a finish flag along its edge.
void DrawDashboard(const Easel& easel) {
  const int columns = 2 * int(std::round(easel.w / 16));  // so that it can be repeated
  const double pitch = easel.w / columns, edge = easel.h - 15;
  auto flat = [&](Box box, const Colour& colour, double shadow = 0) {
    easel.Draw(shape::RoundBox(box, 0),
               {.fill = colour, .rim = colour, .rimWidth = 0, .light = 0, .shadow = shadow});
  };
  const Colour dark = easel.painter.Material("bar").rim, light = easel.painter.Material("white").fill;
  flat({-20, edge - 4, easel.w + 40, 4 + 2 * pitch}, light, 1.5);
  for (int row = 0; row < 2; row++)
    for (int column = row; column < columns; column += 2)
      flat({column * pitch, edge + row * pitch, pitch, pitch}, dark);
  Clay clay = easel.painter.Material("bar");
  clay.sheen = 0.5, clay.shadow = 1;
  easel.Draw(shape::RoundBox({-20, -8, easel.w + 40, edge + 8}, 0), clay);
  flat({-20, edge - 3, easel.w + 40, 3}, easel.painter.Material("pink").fill);
}

// The pieces of the strip at the bottom. With `tab` a tower, so wide, stands on the strip of that height;
// with `trim` a line of that colour runs along the edge instead of a seam.
void DrawFooter(const Easel& easel) {
  Clay clay = easel.painter.Material("bar");
  clay.sheen = 0.15;
  clay.shadow = 0;
  const double corner = easel.wish.Number("corner", 22);
  auto draw = [&](const Box& box) {
    easel.Draw(shape::RoundBox(box, corner), clay);
    if (!easel.wish.Has("trim")) return DrawSeam(easel, box, corner);
    Clay line = easel.painter.Material(easel.wish.Text("trim"));
    line.shadow = 0, line.rimWidth = 0, line.light = 0;
    Shape trim = shape::RoundBox(box.Inset(3), corner - 3);
    trim.lineWidth = 2.5;
    easel.Draw(trim, line);
  };
  const std::string side = easel.wish.Choice("side", {"middle", "left", "right"});
  const double height = easel.wish.Number("tab", easel.h);
  Box strip{0, easel.h - height + 2, easel.w, height + 30};
  if (side != "left") strip.x -= 40, strip.w += 40;
  if (side != "right") strip.w += 40;
  draw(strip);
  if (easel.wish.Has("tab")) draw({0, 2, easel.wish.Number("tower", easel.w - 4), easel.h + 30});
}

void DrawStone(const Easel& easel) {
  static const std::map<std::string, std::string> likeness = {
      {"bordaux", "pink"}, {"lightblue", "frost"}, {"purple", "violet"}};
  const auto found = likeness.find(easel.wish.First());
  Clay clay = easel.Material(found == likeness.end() ? easel.wish.First() : found->second);
  clay.sheen = 0.2;
  easel.Draw(shape::RoundBox(easel.Body(3), 13), clay);
}

void DrawHollow(const Easel& easel) {
  Clay clay = easel.painter.Material(easel.wish.First());
  const double line = 7, radius = easel.wish.Number("radius", 12);
  Shape shape = shape::RoundBox(Box{0, 0, easel.w, easel.h}.Inset(line / 2 + 1), radius);
  shape.lineWidth = line;
  easel.Draw(shape, clay);
}

// Darkness that is laid over a picture, thicker below.
void DrawFog(const Easel& easel) {
  const Colour colour = easel.painter.Material(easel.wish.First()).rim;
  cairo_t* cairo = cairo_create(easel.picture.Surface());
  cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, 0, easel.picture.Height());
  cairo_pattern_add_color_stop_rgba(fade, 0, colour.r, colour.g, colour.b, 0.25);
  cairo_pattern_add_color_stop_rgba(fade, 1, colour.r, colour.g, colour.b, 0.8);
  cairo_set_source(cairo, fade);
  cairo_paint(cairo);
  cairo_pattern_destroy(fade);
  cairo_destroy(cairo);
}

void DrawStitch(const Easel& easel) {
  Clay clay = easel.painter.Material("sheet");
  clay.fill = clay.rim;
  clay.rimWidth = 0, clay.shadow = 0, clay.light = 0;
  easel.Draw(shape::RoundBox({3, 1, easel.w - 6, 2}, 1), clay);
}

// The point of a speech bubble; its open side joins the bubble.
void DrawBeak(const Easel& easel) {
  Clay clay = easel.painter.Material("card");
  clay.shadow = 0;
  clay.light = 0;
  const std::string side = easel.wish.Choice("side", {"top", "bot", "left", "right"});
  const double w = easel.w, h = easel.h, far = 12;
  const std::map<std::string, std::vector<std::pair<double, double>>> points = {
      {"top", {{1, h + far}, {w / 2, 1}, {w - 1, h + far}}},
      {"bot", {{1, -far}, {w / 2, h - 1}, {w - 1, -far}}},
      {"left", {{w + far, 1}, {1, h / 2}, {w + far, h - 1}}},
      {"right", {{-far, 1}, {w - 1, h / 2}, {-far, h - 1}}}};
  easel.Draw(shape::Polygon(points.at(side), 3), clay);
}

}  // namespace

const Rules kBoxRules = {
    {"plate", DrawPlate},   {"dashboard", DrawDashboard}, {"fog", DrawFog},       {"box", DrawBox},
    {"tab", DrawTab},       {"pill", DrawPill},           {"panel", DrawPanel},   {"form", DrawForm},
    {"tile", DrawTile},     {"ribbon", DrawRibbon},       {"frame", DrawFrame},   {"knob", DrawKnob},
    {"track", DrawTrack},   {"title", DrawTitle},         {"groove", DrawGroove}, {"filling", DrawFilling},
    {"header", DrawHeader}, {"footer", DrawFooter},       {"stone", DrawStone},   {"hollow", DrawHollow},
    {"stitch", DrawStitch}, {"beak", DrawBeak},
};

}  // namespace content
