#include "content/draw/Painter.h"

#include "content/draw/Marks.h"

namespace content {

Wish::Wish(std::string_view words) {
  for (const std::string& word : Split(words, ' ')) {
    const size_t equals = word.find('=');
    if (equals != std::string::npos)
      fOptions[word.substr(0, equals)] = word.substr(equals + 1);
    else if (rule.empty())
      rule = word;
    else if (first.empty())
      first = word;
  }
}

std::string Wish::Text(std::string_view name, std::string_view otherwise) const {
  const auto found = fOptions.find(name);
  return found == fOptions.end() ? std::string(otherwise) : found->second;
}

double Wish::Number(std::string_view name, double otherwise) const {
  return Has(name) ? LeadingReal(Text(name)) : otherwise;
}

namespace {

// One frame while it is drawn: sizes are reference units.
struct Sheet {
  const Painter& painter;
  const Wish& wish;
  Picture& picture;
  double scale, w, h;

  std::string State() const { return wish.Text("state", "up"); }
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

void DrawBox(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 2.5;
  sheet.Draw(shape::RoundBox(sheet.Body(), sheet.wish.Number("radius", 7)), clay);
}

// A tab hangs together with the panel below it: no lower edge.
void DrawTab(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.shadow = 0;
  sheet.Draw(shape::RoundBox({0, 1, sheet.w, sheet.h + 20}, 11), clay);
}

void DrawPill(const Sheet& sheet) {
  const double margin = sheet.wish.Number("margin", 0);
  const Box body = sheet.Body(2).Inset(margin);
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = std::clamp(body.h / 8, 2.5, 6.0);
  clay.sheen = sheet.IsDown() ? 0.05 : 0.14;
  clay.gloss = sheet.IsDown() || sheet.State() == "disabled" ? 0 : 0.16;
  clay.shadow = sheet.IsDown() ? 0.5 : 1.2;
  sheet.Draw(shape::RoundBox(body, body.h / 2), clay);
}

// A field pressed into what it lies on.
void DrawPanel(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.light = -0.35;
  clay.soft = 3;
  clay.shadow = 0;
  sheet.Draw(shape::RoundBox({0, 0, sheet.w, sheet.h}, sheet.wish.Number("radius", 8)), clay);
}

// The window of a popup: an orange frame around the paper.
void DrawForm(const Sheet& sheet) {
  const double radius = sheet.wish.Number("radius", 8);
  Clay frame = sheet.painter.Material("orange");
  frame.shadow = 0;
  frame.soft = 2;
  sheet.Draw(shape::RoundBox({0, 0, sheet.w, sheet.h}, radius), frame);
  Clay paper = sheet.Material(sheet.wish.first);
  paper.rim = frame.rim.Mixed(frame.fill, 0.5f);
  paper.rimWidth = 1;
  paper.light = 0;
  paper.shadow = 0;
  sheet.Draw(shape::RoundBox(Box{0, 0, sheet.w, sheet.h}.Inset(4), std::max(2.0, radius - 3)), paper);
}

// The ground of shop tiles: paper that darkens a little toward its edge.
void DrawTile(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.State() == "hover" ? "paper" : "cream");
  if (sheet.State() == "down") clay = sheet.painter.Material("sand");
  clay.rim = sheet.painter
                 .Material(sheet.State() == "hover"      ? "orange"
                           : sheet.State() == "disabled" ? "grey"
                                                         : "paper")
                 .rim;
  clay.soft = 9;
  clay.light = 0.3;
  clay.shadow = 0;
  sheet.Draw(shape::RoundBox({0, 0, sheet.w, sheet.h}, sheet.wish.Number("radius", 12)), clay);
}

void DrawRibbon(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 2;
  sheet.Draw(shape::RoundBox(sheet.Body(), 4), clay);
}

// Pieces of a frame that are laid side by side along the lower edge of a panel.
void DrawFrame(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first == "bg" ? "apricot" : "cream");
  clay.rim = sheet.painter.Material("cream").rim;
  clay.shadow = 0;
  clay.soft = 2.5;
  const std::string side = sheet.wish.Text("side");
  Box box{0, 0, sheet.w, sheet.h};
  if (!side.empty()) {
    box.y -= 20, box.h += 20;
    if (side != "left") box.x -= 20, box.w += 20;
    if (side != "right") box.w += 20;
  }
  sheet.Draw(shape::RoundBox(box, 9), clay);
}

void DrawKnob(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.shadow = 0;
  clay.soft = 2;
  sheet.Draw(shape::RoundBox({0, 0, sheet.w, sheet.h}, sheet.w / 2), clay);
}

// A groove that is open toward its other half.
void DrawTrack(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("apricot");
  clay.light = -0.4;
  clay.shadow = 0;
  const std::string end = sheet.wish.Text("ends");
  Box box{0, 0, sheet.w, sheet.h};
  if (end == "left") box.w += 20;
  if (end == "right") box.x -= 20, box.w += 20;
  if (end == "top") box.h += 20;
  if (end == "bottom") box.y -= 20, box.h += 20;
  sheet.Draw(shape::RoundBox(box, 6.5), clay);
}

void DrawTitle(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 4;
  clay.sheen = 0.2;
  sheet.Draw(shape::RoundBox(sheet.Body(2), 10), clay);
}

void DrawGroove(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("track");
  clay.light = -0.5;
  clay.shadow = 0;
  clay.soft = std::max(2.0, sheet.h / 10);
  sheet.Draw(shape::RoundBox({0, 0, sheet.w, sheet.h}, std::min(sheet.h / 2, 24.0)), clay);
}

void DrawFilling(const Sheet& sheet) {
  Clay clay = sheet.painter.Material(sheet.wish.first);
  clay.fill = clay.fill.Mixed(clay.rim, 0.18f);
  clay.shadow = 0;
  clay.sheen = 0.35;
  clay.soft = std::max(2.0, sheet.h / 10);
  const double inset = sheet.h > 20 ? 4 : 1.5;
  sheet.Draw(shape::RoundBox({inset, inset, sheet.w - 2 * inset, sheet.h - 2 * inset}, sheet.h / 2 - inset),
             clay);
}

// The strip at the top of the screen, with a scalloped lower edge like an awning.
void DrawHeader(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("orange");
  clay.sheen = 0.18;
  clay.shadow = 1.5;
  sheet.Draw(shape::RoundBox({-20, -20, sheet.w + 40, sheet.h + 15}, 4), clay);
  Clay strip = sheet.painter.Material("apricot");
  strip.shadow = 0, strip.rimWidth = 0, strip.light = 0;
  sheet.Draw(shape::RoundBox({-20, sheet.h - 11, sheet.w + 40, 2.5}, 0), strip);
}

void DrawFooter(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("orange");
  clay.sheen = 0.15;
  clay.shadow = 0;
  const std::string side = sheet.wish.Text("side");
  Box box{0, 2, sheet.w, sheet.h + 30};
  if (side != "left") box.x -= 40, box.w += 40;
  if (side != "right") box.w += 40;
  sheet.Draw(shape::RoundBox(box, sheet.wish.Number("corner", 22)), clay);
}

void DrawStone(const Sheet& sheet) {
  static const std::map<std::string, std::string> likeness = {
      {"bordaux", "pink"}, {"lightblue", "frost"}, {"purple", "violet"}};
  const auto found = likeness.find(sheet.wish.first);
  Clay clay = sheet.Material(found == likeness.end() ? sheet.wish.first : found->second);
  clay.sheen = 0.2;
  sheet.Draw(shape::RoundBox(sheet.Body(3), 13), clay);
}

void DrawStar(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = std::clamp(sheet.w / 10, 1.5, 4.0);
  const double radius = std::min(sheet.w, sheet.h) / 2;
  sheet.Draw(shape::Star(sheet.w / 2, sheet.h / 2 + radius * 0.06 + (sheet.IsDown() ? 1 : 0), radius * 0.98),
             clay);
}

void DrawStars(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("track");
  clay.fill = clay.fill.Alpha(0.35f);
  clay.rim = clay.fill;
  clay.light = 0, clay.shadow = 0;
  for (int i = 0; i < int(sheet.wish.Number("count", 5)); i++)
    sheet.Draw(
        shape::Star(sheet.h / 2 + i * sheet.wish.Number("pitch", sheet.h), sheet.h / 2 + 1, sheet.h / 2 - 2),
        clay);
}

void DrawArrow(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 4;
  const double left = 7, right = sheet.w - 8, middle = sheet.h / 2 + (sheet.IsDown() ? 1 : 0),
               reach = sheet.h / 2 - 9;
  const bool isNext = sheet.wish.Text("side") == "next";
  const double back = isNext ? left : right, tip = isNext ? right : left;
  sheet.Draw(shape::Line({{back, middle - reach}, {tip, middle}, {back, middle + reach}}, 11), clay);
}

void DrawTriangle(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  if (sheet.wish.Has("flat")) clay.rimWidth = 0, clay.shadow = 0, clay.light = 0;
  const std::string side = sheet.wish.Text("side");
  const bool isBack = side == "left" || side == "decrement", isUpright = sheet.wish.Has("upright");
  const double length = isUpright ? sheet.h : sheet.w, across = isUpright ? sheet.w : sheet.h;
  std::vector<std::pair<double, double>> points;
  for (const auto& [along, over] :
       {std::pair(isBack ? 0.95 : 0.05, 0.02), {isBack ? 0.95 : 0.05, 0.98}, {isBack ? 0.05 : 0.95, 0.5}})
    points.emplace_back(isUpright ? over * across : along * length,
                        isUpright ? along * length : over * across);
  sheet.Draw(shape::Polygon(points, std::min(sheet.w, sheet.h) * 0.2), clay);
}

void DrawCheck(const Sheet& sheet) {
  Clay clay = sheet.Material("blue");
  clay.light = -0.4;
  sheet.Draw(shape::RoundBox({1, 1, sheet.w - 2, sheet.h - 3}, 8), clay);
  if (!sheet.wish.Has("ticked")) return;
  const Clay tick = sheet.painter.Material(sheet.State() == "disabled" ? "grey" : "green");
  sheet.Draw(MarkShape("tick", {5, 4, sheet.w - 10, sheet.h - 10}, 5.5), tick);
}

// The point of a speech bubble; its open side joins the bubble.
void DrawBeak(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("paper");
  clay.shadow = 0;
  clay.light = 0;
  const std::string side = sheet.wish.Text("side");
  const double w = sheet.w, h = sheet.h, far = 12;
  const std::map<std::string, std::vector<std::pair<double, double>>> points = {
      {"top", {{1, h + far}, {w / 2, 1}, {w - 1, h + far}}},
      {"bot", {{1, -far}, {w / 2, h - 1}, {w - 1, -far}}},
      {"left", {{w + far, 1}, {1, h / 2}, {w + far, h - 1}}},
      {"right", {{-far, 1}, {w - 1, h / 2}, {-far, h - 1}}}};
  sheet.Draw(shape::Polygon(points.at(side), 3), clay);
}

void DrawGemBadge(const Sheet& sheet) {
  Clay clay = sheet.Material("violet");
  clay.sheen = 0.2;
  sheet.Draw(shape::RoundBox({14, 14, sheet.w - 15, sheet.h - 26}, 16), clay);
  sheet.Put("1f48e", {1, 6, 44, 44});
}

void DrawDisc(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = std::clamp(sheet.w / 9, 2.0, 6.0);
  sheet.Draw(shape::Disc(sheet.w / 2, sheet.h / 2 - 0.5, std::min(sheet.w, sheet.h) / 2 - 1), clay);
}

void DrawHollow(const Sheet& sheet) {
  Clay clay = sheet.painter.Material(sheet.wish.first);
  const double line = 7, radius = sheet.wish.Number("radius", 12);
  Shape shape = shape::RoundBox(Box{0, 0, sheet.w, sheet.h}.Inset(line / 2 + 1), radius);
  shape.lineWidth = line;
  sheet.Draw(shape, clay);
}

void DrawStitch(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("cream");
  clay.fill = clay.rim;
  clay.rimWidth = 0, clay.shadow = 0, clay.light = 0;
  sheet.Draw(shape::RoundBox({3, 1, sheet.w - 6, 2}, 1), clay);
}

void DrawIcon(const Sheet& sheet) {
  const bool isSmall = sheet.w < 20, hasBadge = sheet.wish.Has("badge");
  Picture thing = sheet.painter.Thing(sheet.wish.first);
  const double edge = isSmall ? 0.5 : 1.5;
  Box box{edge, edge, sheet.w - 2 * edge, sheet.h - 2 * edge - (isSmall ? 0 : 1)};
  if (hasBadge) box.w -= sheet.w * 0.12, box.h -= sheet.h * 0.12;
  Place(sheet.picture, sheet.scale, thing, box, {.shadow = isSmall ? 0.5 : 1.0});
  if (!hasBadge) return;
  const double size = sheet.w * 0.48;
  const Box corner{sheet.w - size, sheet.h - size - 1, size, size};
  if (sheet.wish.Text("badge") == "plus")
    sheet.Draw(MarkShape("plus", corner.Inset(size * 0.14), size * 0.28), sheet.painter.Material("green"));
  else
    sheet.Put(sheet.wish.Text("badge"), corner);
}

void DrawCoin(const Sheet& sheet) {
  Place(sheet.picture, sheet.scale, sheet.painter.Thing("coin"),
        Box{0, 0, sheet.w, sheet.h}.Inset(sheet.w < 20 ? 0.5 : 1.5), {.shadow = sheet.w < 20 ? 0.5 : 1.0});
}

// An element: its picture on a disc of its colour.
void DrawElement(const Sheet& sheet) {
  Clay clay = sheet.painter.Material(sheet.wish.first);
  clay.soft = 3;
  const double radius = std::min(sheet.w, sheet.h) / 2 - 0.5;
  sheet.Draw(shape::Disc(sheet.w / 2, sheet.h / 2 - 0.3, radius), clay);
  const double size = radius * 1.32;
  sheet.Put(sheet.wish.Text("icon"), {sheet.w / 2 - size / 2, sheet.h / 2 - size / 2 - 0.3, size, size}, 0.5);
}

// What a building wants to say, with its point below.
void DrawBubble(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("white");
  clay.soft = 5;
  clay.light = 0.25;
  const double w = sheet.w, h = sheet.h, radius = w / 2 - 4, middle = radius + 2;
  const Shape bubble{[=](cairo_t* cairo) {
    cairo_arc(cairo, w / 2, middle, radius, M_PI * 0.62, M_PI * 2.38);
    cairo_curve_to(cairo, w / 2 + 6, h - 11, w / 2 + 3, h - 5, w / 2, h - 3);
    cairo_curve_to(cairo, w / 2 - 3, h - 5, w / 2 - 6, h - 11, w / 2 + radius * std::cos(M_PI * 0.62),
                   middle + radius * std::sin(M_PI * 0.62));
    cairo_close_path(cairo);
  }};
  sheet.Draw(bubble, clay);
  const double size = radius * 1.34;
  sheet.Put(sheet.wish.first, {w / 2 - size / 2, middle - size / 2, size, size});
}

// A round sign with a mark on it.
void DrawSign(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 5;
  const double radius = std::min(sheet.w, sheet.h) / 2 - 2;
  sheet.Draw(shape::Disc(sheet.w / 2, sheet.h / 2 - 0.5, radius), clay);
  Clay mark = sheet.painter.Material("white");
  mark.rim = clay.rim;
  const double size = radius * 1.02;
  sheet.Draw(MarkShape(sheet.wish.Text("mark"),
                       {sheet.w / 2 - size / 2, sheet.h / 2 - size / 2 - 0.5, size, size}, size * 0.3),
             mark);
}

void DrawMark(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.Text("fill", "white"));
  clay.rimWidth = sheet.w * 0.04;
  const double edge = sheet.w * 0.12;
  sheet.Draw(MarkShape(sheet.wish.first, Box{0, 0, sheet.w, sheet.h - 1}.Inset(edge), sheet.w * 0.24), clay);
}

void DrawPointer(const Sheet& sheet) {
  Clay clay = sheet.Material(sheet.wish.first);
  clay.soft = 6;
  clay.sheen = 0.15;
  const double x = sheet.w / 2;
  sheet.Draw(
      shape::Polygon(
          {{x - 13, 3}, {x + 13, 3}, {x + 13, 34}, {x + 32, 34}, {x, 77}, {x - 32, 34}, {x - 13, 34}}, 7),
      clay);
}

void DrawRow(const Sheet& sheet) {
  const Picture pale = Tinted(sheet.painter.Thing(sheet.wish.first), 0, 0.1);
  const double pitch = sheet.wish.Number("pitch", sheet.h);
  for (int i = 0; i < int(sheet.wish.Number("count", 5)); i++)
    Place(sheet.picture, sheet.scale, pale, Box{i * pitch, 0, pitch, sheet.h}.Inset(1.5),
          {.shadow = 0, .alpha = 0.45});
}

// Letters with a rim that holds on any ground.
void Letter(const Sheet& sheet, const std::string& text, double size, double x, double y,
            const std::string& rim) {
  Clay edge = sheet.painter.Material(rim);
  edge.fill = edge.rim;
  edge.light = 0, edge.rimWidth = 0, edge.shadow = 1.5;
  Shape outline = sheet.painter.Letters().Word(text, size, x, y);
  outline.lineWidth = std::max(2.5, size * 0.2);
  sheet.Draw(outline, edge);
  Clay face = sheet.painter.Material("white");
  face.rimWidth = 0, face.shadow = 0, face.soft = size / 12, face.light = 0.5;
  sheet.Draw(sheet.painter.Letters().Word(text, size, x, y), face);
}

void DrawWord(const Sheet& sheet) {
  std::string text = sheet.wish.first;
  std::replace(text.begin(), text.end(), '_', ' ');
  const double size = sheet.wish.Number("size", 16);
  const std::string colour = sheet.wish.Text("box", "pink");
  double left = 0;
  if (sheet.wish.Has("box")) {
    Clay clay = sheet.painter.Material(colour);
    clay.sheen = 0.2;
    const Box body{1, 1, sheet.w - 2, sheet.h - 4};
    sheet.Draw(shape::RoundBox(body, std::min(body.h / 2, 16.0)), clay);
  }
  if (sheet.wish.Has("icon")) {
    left = sheet.h - 8;
    sheet.Put(sheet.wish.Text("icon"), {3, 3, sheet.h - 9, sheet.h - 9});
  }
  Letter(sheet, text, size, left + (sheet.w - left) / 2, sheet.h / 2 + size * 0.34 - 1, colour);
}

void DrawLogo(const Sheet& sheet) {
  sheet.Put("1f33f", {2, 2, 46, 46});
  Place(sheet.picture, sheet.scale, sheet.painter.Thing("1f33f"), {sheet.w - 48, 2, 46, 46},
        {.isMirrored = true});
  sheet.Draw(MarkShape("paw", {sheet.w / 2 - 17, 3, 34, 34}, 0), sheet.painter.Material("orange"));
  Letter(sheet, "Hollowmere", 28, sheet.w / 2, 68, "orange");
}

// The six poses of the photo studio, as a little figure that leans and jumps.
void DrawPose(const Sheet& sheet) {
  const int pose = LeadingInt(sheet.wish.first) - 14;
  constexpr double lean[] = {0, -18, 18, 0, -35, 180};
  constexpr double lift[] = {0, 0, 0, 5, 2, 0};
  Place(sheet.picture, sheet.scale, sheet.painter.Thing("1f415"),
        {2, 5 - lift[pose] + 1, sheet.w - 4, sheet.h - 9}, {.isMirrored = pose == 2, .turned = lean[pose]});
}

// A picture on a coloured card, as in a shop.
void DrawCard(const Sheet& sheet) {
  Clay clay = sheet.painter.Material(sheet.wish.first);
  const double w = sheet.w, h = sheet.h, unit = std::min(w, h);
  clay.soft = unit * 0.06, clay.rimWidth = std::max(1.5, unit * 0.022), clay.shadow = unit * 0.012;
  clay.sheen = 0.25;
  sheet.Draw(shape::RoundBox(Box{0, 0, w, h - clay.shadow * 2}.Inset(1), unit * 0.16), clay);
  const Colour glow = clay.fill.Lighter(0.5f).Alpha(0.55f);
  sheet.Draw(shape::Disc(w / 2, h / 2, unit * 0.39),
             {.fill = glow, .rim = glow, .rimWidth = 0, .light = 0, .shadow = 0});
  const double size = unit * 0.66;
  const std::string icon = sheet.wish.Text("icon");
  if (!icon.empty()) sheet.Put(icon, {(w - size) / 2, (h - size) / 2 - unit * 0.01, size, size}, unit * 0.02);
  if (!sheet.wish.Has("badge")) return;
  const double small = unit * 0.32;
  const Box corner{w / 2 + unit * 0.46 - small, h / 2 + unit * 0.44 - small, small, small};
  if (sheet.wish.Text("badge") == "plus")
    sheet.Draw(MarkShape("plus", corner.Inset(small * 0.1), small * 0.28), sheet.painter.Material("green"));
  else
    sheet.Put(sheet.wish.Text("badge"), corner, unit * 0.015);
}

// The ribbon of an element, hanging from the edge of a tile.
void DrawBanner(const Sheet& sheet) {
  const double w = sheet.w, h = sheet.h;
  Clay clay = sheet.painter.Material(sheet.wish.first);
  clay.soft = 2.5;
  sheet.Draw(shape::Polygon({{1, -6}, {w - 1, -6}, {w - 1, h - 3}, {w / 2, h - 9}, {1, h - 3}}, 3), clay);
  const double size = w * 0.72;
  sheet.Put(sheet.wish.Text("icon"), {(w - size) / 2, 1.5, size, size}, 0.6);
}

// So many of a thing, in a pile.
void DrawHeap(const Sheet& sheet) {
  const int count = std::clamp(LeadingInt(sheet.wish.Text("count", "1")), 1, 10);
  int bottom = 1;
  while (bottom * (bottom + 1) / 2 < count) bottom++;
  std::vector<int> rows;
  for (int left = count; left > 0; left -= rows.back())
    rows.push_back(std::min(left, bottom - int(rows.size())));
  const double size = std::min(sheet.w * 0.9 / (1 + (bottom - 1) * 0.58),
                               sheet.h * 0.86 / (1 + (double(rows.size()) - 1) * 0.46));
  const double height = size * (1 + (double(rows.size()) - 1) * 0.46);
  for (size_t row = rows.size(); row-- > 0;) {
    for (int i = 0; i < rows[row]; i++) {
      const double x = sheet.w / 2 + (i - (rows[row] - 1) / 2.0) * size * 0.58;
      const double y = (sheet.h + height) / 2 - size - double(row) * size * 0.46;
      sheet.Put(sheet.wish.first, {x - size / 2, y, size, size}, 1.5);
    }
  }
}

Clay Flat(const Colour& colour) {
  return {.fill = colour, .rim = colour, .rimWidth = 0, .light = 0, .shadow = 0};
}

// Sky and two rows of hills.
void Landscape(const Sheet& sheet) {
  const double w = sheet.w, h = sheet.h;
  const Colour sky = sheet.painter.Material(sheet.wish.Text("sky", "blue")).fill;
  const Clay hills = sheet.painter.Material(sheet.wish.Text("hills", "grass"));
  cairo_t* cairo = cairo_create(sheet.picture.Surface());
  cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, 0, sheet.picture.Height());
  cairo_pattern_add_color_stop_rgb(fade, 0, sky.r, sky.g, sky.b);
  const Colour low = sky.Lighter(0.7f);
  cairo_pattern_add_color_stop_rgb(fade, 0.7, low.r, low.g, low.b);
  cairo_set_source(cairo, fade);
  cairo_paint(cairo);
  cairo_pattern_destroy(fade);
  cairo_destroy(cairo);
  sheet.Draw(shape::Disc(w * 0.2, h * 0.22, h * 0.13), Flat(Colour::Hex(0xFFFFFF, 0.45f)));
  sheet.Draw(shape::Disc(w * 0.2, h * 0.22, h * 0.09), Flat(Colour::Hex(0xFFF6C9)));
  for (const auto& [x, y, size] : {std::tuple(0.5, 0.16, 0.13), {0.82, 0.26, 0.17}})
    Place(sheet.picture, sheet.scale, sheet.painter.Thing("2601-fe0f"),
          {w * x, h * y, h * size * 1.6, h * size}, {.shadow = 0, .alpha = 0.9});

  struct Hill {
    double x, y, radius, tone;
  };
  for (const Hill& hill : {Hill{0.16, 1.42, 0.9, 0.34},
                           {0.66, 1.5, 1.02, 0.24},
                           {1.06, 1.38, 0.86, 0.34},
                           {0.34, 2.1, 1.42, 0.05},
                           {0.9, 2.2, 1.5, 0}}) {
    Clay clay = hills;
    clay.fill = hills.fill.Lighter(float(hill.tone));
    clay.rim = clay.fill.Lighter(0.25f);
    clay.rimWidth = 2, clay.soft = 12, clay.light = 0.2, clay.shadow = 0;
    sheet.Draw(shape::Disc(w * hill.x, h * hill.y, h * hill.radius), clay);
  }
}

// A view over the valley with things on the ground, and a sign when there is something to say.
void DrawScene(const Sheet& sheet) {
  const double w = sheet.w, h = sheet.h;
  Landscape(sheet);
  const std::vector<std::string> things = Split(sheet.wish.Text("things"), ',');
  for (size_t i = 0; i < things.size(); i++) {
    const double pitch = w / double(things.size()), x = pitch * (double(i) + 0.5);
    const double size = std::min(h * (i % 2 ? 0.2 : 0.26), pitch * 0.95), y = h * (i % 2 ? 0.93 : 0.86);
    Touch(sheet.picture, sheet.scale, x, y - size * 0.02, size);
    Place(sheet.picture, sheet.scale, sheet.painter.Thing(things[i]), {x - size / 2, y - size, size, size},
          {.shadow = h / 150, .footing = Footing::Ground, .isMirrored = i % 3 == 1});
  }
  if (!sheet.wish.Has("sign")) return;
  const double radius = std::min(w, h) * 0.24;
  Clay paper = sheet.painter.Material("cream");
  paper.rimWidth = 4, paper.soft = 8, paper.light = 0.25, paper.shadow = 4;
  paper.rim = sheet.painter.Material("orange").fill;
  sheet.Draw(shape::Disc(w / 2, h * 0.36, radius), paper);
  const double size = radius * 1.3;
  sheet.Put(sheet.wish.Text("sign"), {w / 2 - size / 2, h * 0.36 - size / 2, size, size}, 2);
}

// What the game looks like before it has begun: the valley, its first pets and its name.
void DrawWelcome(const Sheet& sheet) {
  const double w = sheet.w, h = sheet.h;
  Landscape(sheet);
  struct Thing {
    const char* picture;
    double x, y, size;  // its feet, as parts of the picture
    bool isMirrored;
  };
  constexpr Thing things[] = {{"1f3f0", 0.79, 0.53, 0.2, false},  {"1f332", 0.66, 0.54, 0.13, false},
                              {"1f333", 0.9, 0.58, 0.17, false},  {"1f333", 0.08, 0.58, 0.2, false},
                              {"1f332", 0.17, 0.55, 0.14, false}, {"1f3e1", 0.28, 0.57, 0.16, false},
                              {"1f411", 0.86, 0.72, 0.15, false}, {"1f408", 0.14, 0.73, 0.16, true},
                              {"1f407", 0.68, 0.77, 0.17, false}, {"1f422", 0.31, 0.79, 0.14, true},
                              {"1f415", 0.42, 0.8, 0.21, true},   {"1f994", 0.57, 0.81, 0.16, false},
                              {"1f33b", 0.04, 0.83, 0.13, false}, {"1f337", 0.95, 0.84, 0.1, false},
                              {"1f33c", 0.78, 0.85, 0.06, false}};
  for (const Thing& thing : things) {
    const double size = h * thing.size;
    Touch(sheet.picture, sheet.scale, w * thing.x, h * thing.y - size * 0.02, size * 0.9);
    Place(sheet.picture, sheet.scale, sheet.painter.Thing(thing.picture),
          {w * thing.x - size / 2, h * thing.y - size, size, size},
          {.shadow = 2.5, .footing = Footing::Ground, .isMirrored = thing.isMirrored});
  }
  Clay paw = sheet.painter.Material("orange");
  paw.soft = 4;
  sheet.Draw(MarkShape("paw", {w / 2 - 24, h * 0.055, 48, 48}, 0), paw);
  Letter(sheet, "Hollowmere", w * 0.105, w / 2, h * 0.31, "orange");

  const std::vector<std::string> bar = Split(sheet.wish.Text("bar", "0.87,0.1"), ',');
  const double y = h * LeadingReal(bar.at(0)), height = h * LeadingReal(bar.at(1)), edge = 7;
  const double left = w * 202 / 760, width = w * 356 / 760;
  Clay frame = sheet.painter.Material("orange");
  frame.soft = 4, frame.shadow = 3;
  sheet.Draw(shape::RoundBox({left - edge, y - edge, width + 2 * edge, height + 2 * edge}, 12), frame);
  Clay groove = sheet.painter.Material("track");
  groove.light = -0.5, groove.shadow = 0, groove.rimWidth = 1;
  sheet.Draw(shape::RoundBox({left - 1, y - 1, width + 2, height + 2}, 3), groove);
}

// The bar that fills the groove: its picture is widened as it grows.
void DrawLoading(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("green");
  clay.rimWidth = 0, clay.light = 0, clay.shadow = 0, clay.sheen = 0.3, clay.gloss = 0.2;
  clay.fill = clay.fill.Mixed(clay.rim, 0.25f);
  sheet.Draw(shape::RoundBox({-9, 0, sheet.w + 18, sheet.h}, 0), clay);
}

void DrawSignButton(const Sheet& sheet) {
  Clay clay = sheet.painter.Material(sheet.wish.first);
  clay.soft = 6, clay.sheen = 0.14, clay.gloss = 0.16, clay.rimWidth = 2, clay.shadow = 2;
  const Box body{2, 2, sheet.w - 4, sheet.h - 9};
  sheet.Draw(shape::RoundBox(body, body.h / 2), clay);
  sheet.Put(sheet.wish.Text("icon"), {16, 11, body.h - 18, body.h - 18}, 1.5);
  std::string text = sheet.wish.Text("text");
  std::replace(text.begin(), text.end(), '_', ' ');
  Letter(sheet, text, 30, sheet.w / 2 + 20, body.h / 2 + 12, sheet.wish.first);
}

void DrawGoals(const Sheet& sheet) {
  Clay clay = sheet.painter.Material("cream");
  clay.soft = 5;
  clay.rim = sheet.painter.Material("orange").rim, clay.rimWidth = 2.5;
  sheet.Draw(shape::RoundBox({6, 8, sheet.w - 12, sheet.h - 18}, 16), clay);
  const double size = sheet.w * 0.7;
  sheet.Put("1f3af", {(sheet.w - size) / 2, (sheet.h - size) / 2 - 3, size, size}, 2);
}

void DrawNothing(const Sheet&) {}

const std::map<std::string, void (*)(const Sheet&)> kRules = {
    {"box", DrawBox},           {"tab", DrawTab},
    {"pill", DrawPill},         {"panel", DrawPanel},
    {"form", DrawForm},         {"tile", DrawTile},
    {"ribbon", DrawRibbon},     {"frame", DrawFrame},
    {"knob", DrawKnob},         {"track", DrawTrack},
    {"title", DrawTitle},       {"groove", DrawGroove},
    {"filling", DrawFilling},   {"header", DrawHeader},
    {"footer", DrawFooter},     {"stone", DrawStone},
    {"star", DrawStar},         {"stars", DrawStars},
    {"arrow", DrawArrow},       {"triangle", DrawTriangle},
    {"check", DrawCheck},       {"beak", DrawBeak},
    {"gembadge", DrawGemBadge}, {"disc", DrawDisc},
    {"hollow", DrawHollow},     {"stitch", DrawStitch},
    {"icon", DrawIcon},         {"coin", DrawCoin},
    {"element", DrawElement},   {"bubble", DrawBubble},
    {"sign", DrawSign},         {"mark", DrawMark},
    {"pointer", DrawPointer},   {"row", DrawRow},
    {"word", DrawWord},         {"logo", DrawLogo},
    {"pose", DrawPose},         {"card", DrawCard},
    {"banner", DrawBanner},     {"heap", DrawHeap},
    {"scene", DrawScene},       {"goals", DrawGoals},
    {"nothing", DrawNothing},   {"welcome", DrawWelcome},
    {"loading", DrawLoading},   {"sign-button", DrawSignButton}};

}  // namespace

Painter::Painter(const Tables& tables, Emoji& emoji, Lettering& lettering)
    : fEmoji(emoji), fLettering(lettering) {
  for (const Row& row : tables.Rows("palette")) {
    auto colour = [&](std::string_view column) {
      const std::string& text = row.Text(column);
      if (text.size() != 6 || text.find_first_not_of("0123456789ABCDEF") != std::string::npos)
        row.Fail("'" + text + "' is no colour such as FF8F45");
      return Colour::Hex(uint32_t(std::strtoul(text.c_str(), nullptr, 16)));
    };
    fPalette[row.Text("name")] = {.fill = colour("fill"), .rim = colour("rim")};
  }

  fCoin = Picture(200, 200);
  Clay clay = Material("gold");
  clay.shadow = 0, clay.rimWidth = 8, clay.soft = 22;
  Mould(fCoin, 1, shape::Disc(100, 100, 98), clay);
  clay.light = -0.5, clay.soft = 10, clay.rimWidth = 4;
  clay.rim = clay.fill.Mixed(clay.rim, 0.6f);
  Mould(fCoin, 1, shape::Disc(100, 100, 72), clay);
  const Clay paw{.fill = Material("gold").fill.Lighter(0.35f),
                 .rim = clay.rim,
                 .rimWidth = 4,
                 .soft = 9,
                 .light = 0.6,
                 .shadow = 3};
  Mould(fCoin, 1, MarkShape("paw", {52, 50, 96, 96}, 0), paw);
}

const Clay& Painter::Material(const std::string& colour) const {
  const auto found = fPalette.find(colour);
  if (found == fPalette.end()) throw std::invalid_argument("the palette has no '" + colour + "'");
  return found->second;
}

Picture Painter::Thing(const std::string& name) const { return name == "coin" ? fCoin : fEmoji.Get(name); }

Picture Painter::Draw(const std::string& words, int width, int height, double scale) const {
  const Wish wish(words);
  const auto rule = kRules.find(wish.rule);
  if (rule == kRules.end()) throw std::invalid_argument("there is no drawing rule '" + wish.rule + "'");
  Picture picture(width, height);
  rule->second({*this, wish, picture, scale, width / scale, height / scale});
  return picture;
}

Picture Painter::Draw(const Row& row) const {
  const std::vector<std::string> edges = Split(row.Text("size"), 'x');
  if (edges.size() != 2 || row.Number("width") <= 0) row.Fail("this needs a size such as 64x64 and a width");
  const int width = LeadingInt(edges[0]);
  return Draw(row.Text("draw"), width, LeadingInt(edges[1]), double(width) / row.Number("width"));
}

}  // namespace content
