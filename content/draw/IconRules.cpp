// The drawing rules for pictures alone, on discs, in bubbles and on cards.
#include "content/draw/Easel.h"
#include "content/draw/Marks.h"

namespace content {

namespace {

void DrawIcon(const Easel& easel) {
  const bool isSmall = easel.w < 20, hasBadge = easel.wish.Has("badge");
  Picture thing = easel.painter.Thing(easel.wish.First());
  const double edge = isSmall ? 0.5 : 1.5;
  Box box{edge, edge, easel.w - 2 * edge, easel.h - 2 * edge - (isSmall ? 0 : 1)};
  if (hasBadge) box.w -= easel.w * 0.12, box.h -= easel.h * 0.12;
  Place(easel.picture, easel.scale, thing, box, {.shadow = isSmall ? 0.5 : 1.0});
  if (!hasBadge) return;
  const double size = easel.w * 0.48;
  const Box corner{easel.w - size, easel.h - size - 1, size, size};
  easel.Badge(easel.wish.Text("badge"), corner);
}

void DrawCoin(const Easel& easel) {
  Place(easel.picture, easel.scale, easel.painter.Thing("coin"),
        Box{0, 0, easel.w, easel.h}.Inset(easel.w < 20 ? 0.5 : 1.5), {.shadow = easel.w < 20 ? 0.5 : 1.0});
}

// An element: its picture on a disc of its colour.
void DrawElement(const Easel& easel) {
  Clay clay = easel.painter.Material(easel.wish.First());
  clay.soft = 3;
  const double radius = std::min(easel.w, easel.h) / 2 - 0.5;
  easel.Draw(shape::Disc(easel.w / 2, easel.h / 2 - 0.3, radius), clay);
  const double size = radius * 1.32;
  easel.Put(easel.wish.Text("icon"), {easel.w / 2 - size / 2, easel.h / 2 - size / 2 - 0.3, size, size}, 0.5);
}

// What a building wants to say, with its point below.
void DrawBubble(const Easel& easel) {
  Clay clay = easel.painter.Material("white");
  clay.soft = 5;
  clay.light = 0.25;
  const double w = easel.w, h = easel.h, radius = w / 2 - 4, middle = radius + 2;
  const Shape bubble{[=](cairo_t* cairo) {
    cairo_arc(cairo, w / 2, middle, radius, M_PI * 0.62, M_PI * 2.38);
    cairo_curve_to(cairo, w / 2 + 6, h - 11, w / 2 + 3, h - 5, w / 2, h - 3);
    cairo_curve_to(cairo, w / 2 - 3, h - 5, w / 2 - 6, h - 11, w / 2 + radius * std::cos(M_PI * 0.62),
                   middle + radius * std::sin(M_PI * 0.62));
    cairo_close_path(cairo);
  }};
  easel.Draw(bubble, clay);
  const double size = radius * 1.34;
  easel.Put(easel.wish.First(), {w / 2 - size / 2, middle - size / 2, size, size});
}

void DrawRow(const Easel& easel) {
  const Picture pale = Tinted(easel.painter.Thing(easel.wish.First()), 0, 0.1);
  const double pitch = easel.wish.Number("pitch", easel.h);
  for (int i = 0; i < int(easel.wish.Number("count", 5)); i++)
    Place(easel.picture, easel.scale, pale, Box{i * pitch, 0, pitch, easel.h}.Inset(1.5),
          {.shadow = 0, .alpha = 0.45});
}

// The six poses of the photo studio, as a little figure that leans and jumps.
void DrawPose(const Easel& easel) {
  const int pose = LeadingInt(easel.wish.First()) - 14;
  constexpr double lean[] = {0, -18, 18, 0, -35, 24};
  constexpr double lift[] = {0, 0, 0, 5, 2, 4};
  Place(easel.picture, easel.scale, easel.painter.Thing("1f415"),
        {2, 5 - lift[pose] + 1, easel.w - 4, easel.h - 9}, {.isMirrored = pose == 2, .turned = lean[pose]});
}

// A picture on a coloured card, as in a shop.
void DrawCard(const Easel& easel) {
  Clay clay = easel.painter.Material(easel.wish.First());
  const double w = easel.w, h = easel.h, unit = std::min(w, h);
  clay.soft = unit * 0.06, clay.rimWidth = std::max(1.5, unit * 0.022), clay.shadow = unit * 0.012;
  clay.sheen = 0.25;
  easel.Draw(shape::RoundBox(Box{0, 0, w, h - clay.shadow * 2}.Inset(1), unit * 0.16), clay);
  const Colour glow = clay.fill.Lighter(0.5f).Alpha(0.55f);
  const double low = unit * easel.wish.Number("low", 0);  // below a caption
  easel.Draw(shape::Disc(w / 2, h / 2 + low, unit * 0.39),
             {.fill = glow, .rim = glow, .rimWidth = 0, .light = 0, .shadow = 0});
  const double size = unit * 0.66 - low;
  const std::string icon = easel.wish.Text("icon");
  if (!icon.empty())
    easel.Put(icon, {(w - size) / 2, (h - size) / 2 - unit * 0.01 + low, size, size}, unit * 0.02);
  if (!easel.wish.Has("badge")) return;
  const double small = unit * 0.32;
  const Box corner{w / 2 + unit * 0.46 - small, h / 2 + unit * 0.44 - small, small, small};
  easel.Badge(easel.wish.Text("badge"), corner);
}

// The ribbon of an element, hanging from the edge of a tile.
void DrawBanner(const Easel& easel) {
  const double w = easel.w, h = easel.h;
  Clay clay = easel.painter.Material(easel.wish.First());
  clay.soft = 2.5;
  easel.Draw(shape::Polygon({{1, -6}, {w - 1, -6}, {w - 1, h - 3}, {w / 2, h - 9}, {1, h - 3}}, 3), clay);
  const double size = w * 0.72;
  easel.Put(easel.wish.Text("icon"), {(w - size) / 2, 1.5, size, size}, 0.6);
}

// So many of a thing, in a pile.
void DrawHeap(const Easel& easel) {
  const int count = std::clamp(LeadingInt(easel.wish.Text("count", "1")), 1, 10);
  int bottom = 1;
  while (bottom * (bottom + 1) / 2 < count) bottom++;
  std::vector<int> rows;
  for (int left = count; left > 0; left -= rows.back())
    rows.push_back(std::min(left, bottom - int(rows.size())));
  const double size = std::min(easel.w * 0.9 / (1 + (bottom - 1) * 0.58),
                               easel.h * 0.86 / (1 + (double(rows.size()) - 1) * 0.46));
  const double height = size * (1 + (double(rows.size()) - 1) * 0.46);
  for (size_t row = rows.size(); row-- > 0;) {
    for (int i = 0; i < rows[row]; i++) {
      const double x = easel.w / 2 + (i - (rows[row] - 1) / 2.0) * size * 0.58;
      const double y = (easel.h + height) / 2 - size - double(row) * size * 0.46;
      easel.Put(easel.wish.First(), {x - size / 2, y, size, size}, 1.5);
    }
  }
}

void DrawGemBadge(const Easel& easel) {
  Clay clay = easel.Material("violet");
  clay.sheen = 0.2;
  easel.Draw(shape::RoundBox({14, 14, easel.w - 15, easel.h - 26}, 16), clay);
  easel.Put("1f48e", {1, 6, 44, 44});
}

void DrawGoals(const Easel& easel) {
  Clay clay = easel.painter.Material("cream");
  clay.soft = 5;
  clay.rim = easel.painter.Material("orange").rim, clay.rimWidth = 2.5;
  easel.Draw(shape::RoundBox({6, 8, easel.w - 12, easel.h - 18}, 16), clay);
  const double size = easel.w * 0.7;
  easel.Put("1f3af", {(easel.w - size) / 2, (easel.h - size) / 2 - 3, size, size}, 2);
}

void DrawNothing(const Easel&) {}

}  // namespace

const Rules kIconRules = {
    {"icon", DrawIcon}, {"coin", DrawCoin},         {"element", DrawElement}, {"bubble", DrawBubble},
    {"row", DrawRow},   {"pose", DrawPose},         {"card", DrawCard},       {"banner", DrawBanner},
    {"heap", DrawHeap}, {"gembadge", DrawGemBadge}, {"goals", DrawGoals},     {"nothing", DrawNothing},
};

}  // namespace content
