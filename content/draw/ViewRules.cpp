// The drawing rules for words, and views over the valley.
#include "content/draw/Easel.h"
#include "content/draw/Marks.h"

namespace content {

namespace {

// Letters with a rim that holds on any ground.
void Letter(const Easel& easel, const std::string& text, double size, double x, double y,
            const std::string& rim) {
  Clay edge = easel.painter.Material(rim);
  edge.fill = edge.rim;
  edge.light = 0, edge.rimWidth = 0, edge.shadow = 1.5;
  Shape outline = easel.painter.Letters().Word(text, size, x, y);
  outline.lineWidth = std::max(2.5, size * 0.2);
  easel.Draw(outline, edge);
  Clay face = easel.painter.Material("white");
  face.rimWidth = 0, face.shadow = 0, face.soft = size / 12, face.light = 0.5;
  easel.Draw(easel.painter.Letters().Word(text, size, x, y), face);
}

Clay Flat(const Colour& colour) {
  return {.fill = colour, .rim = colour, .rimWidth = 0, .light = 0, .shadow = 0};
}

// Sky and two rows of hills.
void Landscape(const Easel& easel) {
  const double w = easel.w, h = easel.h;
  const Colour sky = easel.painter.Material(easel.wish.Text("sky", "blue")).fill;
  const Clay hills = easel.painter.Material(easel.wish.Text("hills", "grass"));
  cairo_t* cairo = cairo_create(easel.picture.Surface());
  cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, 0, easel.picture.Height());
  cairo_pattern_add_color_stop_rgb(fade, 0, sky.r, sky.g, sky.b);
  const Colour low = sky.Lighter(0.7f);
  cairo_pattern_add_color_stop_rgb(fade, 0.7, low.r, low.g, low.b);
  cairo_set_source(cairo, fade);
  cairo_paint(cairo);
  cairo_pattern_destroy(fade);
  cairo_destroy(cairo);
  easel.Draw(shape::Disc(w * 0.2, h * 0.22, h * 0.13), Flat(Colour::Hex(0xFFFFFF, 0.45f)));
  easel.Draw(shape::Disc(w * 0.2, h * 0.22, h * 0.09), Flat(Colour::Hex(0xFFF6C9)));
  for (const auto& [x, y, size] : {std::tuple(0.5, 0.16, 0.13), {0.82, 0.26, 0.17}})
    Place(easel.picture, easel.scale, easel.painter.Thing("2601-fe0f"),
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
    easel.Draw(shape::Disc(w * hill.x, h * hill.y, h * hill.radius), clay);
  }
}

void DrawWord(const Easel& easel) {
  std::string text = easel.wish.First();
  std::replace(text.begin(), text.end(), '_', ' ');
  const double size = easel.wish.Number("size", 16);
  const std::string colour = easel.wish.Text("box", "pink");
  double left = 0;
  if (easel.wish.Has("box")) {
    Clay clay = easel.painter.Material(colour);
    clay.sheen = 0.2;
    const Box body{1, 1, easel.w - 2, easel.h - 4};
    easel.Draw(shape::RoundBox(body, std::min(body.h / 2, 16.0)), clay);
  }
  if (easel.wish.Has("icon")) {
    left = easel.h - 8;
    easel.Put(easel.wish.Text("icon"), {3, 3, easel.h - 9, easel.h - 9});
  }
  Letter(easel, text, size, left + (easel.w - left) / 2, easel.h / 2 + size * 0.34 - 1, colour);
}

void DrawLogo(const Easel& easel) {
  easel.Put("1f33f", {2, 2, 46, 46});
  Place(easel.picture, easel.scale, easel.painter.Thing("1f33f"), {easel.w - 48, 2, 46, 46},
        {.isMirrored = true});
  easel.Draw(MarkShape("paw", {easel.w / 2 - 17, 3, 34, 34}, 0), easel.painter.Material("orange"));
  Letter(easel, easel.painter.Title(), 28, easel.w / 2, 68, "orange");
}

// On its feet at x, y.
void Stand(const Easel& easel, const std::string& thing, double x, double y, double size,
           bool isMirrored = false) {
  const Models& models = easel.painter.Buildings();
  if (models.Has(thing)) {
    const Model& model = models.Get(thing);
    const double width = model.width * size / std::max(model.alone.Width(), model.alone.Height());
    model.Stand(easel.picture, easel.scale, x, y - width * 0.2, width);
    return;
  }
  Touch(easel.picture, easel.scale, x, y - size * 0.02, size * 0.9);
  Place(easel.picture, easel.scale, easel.painter.Thing(thing), {x - size / 2, y - size, size, size},
        {.shadow = size / 40, .footing = Footing::Ground, .isMirrored = isMirrored});
}

// A view over the valley. What stands at its `sides` and in `front` frames the middle, where the game puts
// something: a pet, a price, a word.
void DrawScene(const Easel& easel) {
  const double w = easel.w, h = easel.h;
  Landscape(easel);
  const std::string middle = easel.wish.Text("middle");
  const std::vector<std::string> sides = Split(easel.wish.Text("sides"), ','),
                                 front = Split(easel.wish.Text("front"), ',');
  if (w < 100) {  // as a small tile: one thing, large enough to tell what it is
    Stand(easel, middle.empty() ? sides.at(0) : middle, w * 0.5, h * 0.92, h * 0.66);
    return;
  }
  struct Place {
    double x, y, size;
    const std::vector<std::string>& things;
    size_t which;
  };
  const Place places[] = {
      {0.3, 0.585, 0.1, sides, 1},  {0.72, 0.56, 0.09, sides, 0}, {0.21, 0.63, 0.17, sides, 1},
      {0.81, 0.62, 0.19, sides, 1}, {0.07, 0.72, 0.31, sides, 0}, {0.93, 0.74, 0.33, sides, 0},
      {0.17, 0.84, 0.13, front, 1}, {0.85, 0.86, 0.13, front, 1}, {0.05, 0.95, 0.18, front, 0},
      {0.95, 0.96, 0.18, front, 0}, {0.27, 0.97, 0.08, front, 1}, {0.74, 0.975, 0.08, front, 0}};
  if (!middle.empty()) Stand(easel, middle, w * 0.5, h * 0.66, std::min(h * 0.36, w * 0.4));
  for (const Place& place : places)
    Stand(easel, place.things[place.which % place.things.size()], w * place.x, h * place.y,
          place.size * std::min(h, w * 0.8), place.x > 0.5);
  if (!easel.wish.Has("sign")) return;
  const double radius = std::min(w, h) * 0.24;
  Clay paper = easel.painter.Material("cream");
  paper.rimWidth = 4, paper.soft = 8, paper.light = 0.25, paper.shadow = 4;
  paper.rim = easel.painter.Material("orange").fill;
  easel.Draw(shape::Disc(w / 2, h * 0.36, radius), paper);
  const double size = radius * 1.3;
  easel.Put(easel.wish.Text("sign"), {w / 2 - size / 2, h * 0.36 - size / 2, size, size}, 2);
}

// What the game looks like before it has begun: the valley, its first pets and its name.
void DrawWelcome(const Easel& easel) {
  const double w = easel.w, h = easel.h;
  Landscape(easel);
  struct Thing {
    const char* picture;
    double x, y, size;  // its feet, as parts of the picture
    bool isMirrored;
  };
  constexpr Thing things[] = {{"castle", 0.79, 0.58, 0.24, false},   {"1f332", 0.66, 0.54, 0.13, false},
                              {"windmill", 0.57, 0.54, 0.15, false}, {"1f333", 0.93, 0.58, 0.19, false},
                              {"1f333", 0.06, 0.58, 0.2, false},     {"1f332", 0.15, 0.55, 0.14, false},
                              {"cottage", 0.25, 0.63, 0.2, false},   {"1f332", 0.35, 0.61, 0.1, false},
                              {"1f411", 0.86, 0.73, 0.16, false},    {"1f408", 0.14, 0.74, 0.17, true},
                              {"1f407", 0.69, 0.78, 0.18, false},    {"1f422", 0.3, 0.79, 0.14, true},
                              {"1f415", 0.42, 0.81, 0.23, true},     {"1f994", 0.57, 0.82, 0.17, false},
                              {"1f33b", 0.04, 0.84, 0.14, false},    {"1f337", 0.96, 0.85, 0.1, false},
                              {"1f33c", 0.79, 0.86, 0.06, false},    {"1f344", 0.21, 0.86, 0.06, false}};
  for (const Thing& thing : things) {
    Stand(easel, thing.picture, w * thing.x, h * thing.y, h * thing.size, thing.isMirrored);
  }
  Clay paw = easel.painter.Material("orange");
  paw.soft = 4;
  easel.Draw(MarkShape("paw", {w / 2 - 24, h * 0.055, 48, 48}, 0), paw);
  Letter(easel, easel.painter.Title(), w * 0.105, w / 2, h * 0.31, "orange");

  const std::vector<double> bar = easel.wish.Numbers("bar", "0.87,0.1");
  const double y = h * bar.at(0), height = h * bar.at(1), edge = 7;
  const double left = w * 202 / 760, width = w * 356 / 760;
  Clay frame = easel.painter.Material("orange");
  frame.soft = 4, frame.shadow = 3;
  easel.Draw(shape::RoundBox({left - edge, y - edge, width + 2 * edge, height + 2 * edge}, 12), frame);
  Clay groove = easel.painter.Material("track");
  groove.light = -0.5, groove.shadow = 0, groove.rimWidth = 1;
  easel.Draw(shape::RoundBox({left - 1, y - 1, width + 2, height + 2}, 3), groove);
}

// The bar that fills the groove: its picture is widened as it grows.
void DrawLoading(const Easel& easel) {
  Clay clay = easel.painter.Material("green");
  clay.rimWidth = 0, clay.light = 0, clay.shadow = 0, clay.sheen = 0.3, clay.gloss = 0.2;
  clay.fill = clay.fill.Mixed(clay.rim, 0.25f);
  easel.Draw(shape::RoundBox({-9, 0, easel.w + 18, easel.h}, 0), clay);
}

void DrawSignButton(const Easel& easel) {
  Clay clay = easel.painter.Material(easel.wish.First());
  clay.soft = 6, clay.sheen = 0.14, clay.gloss = 0.16, clay.rimWidth = 2, clay.shadow = 2;
  const Box body{2, 2, easel.w - 4, easel.h - 9};
  easel.Draw(shape::RoundBox(body, body.h / 2), clay);
  const Box place{16, 11, body.h - 18, body.h - 18};
  if (easel.wish.Has("mark"))
    easel.Draw(MarkShape(easel.wish.Text("mark"), place, 8), easel.painter.Material("white"));
  else
    easel.Put(easel.wish.Text("icon"), place, 1.5);
  std::string text = easel.wish.Text("text");
  std::replace(text.begin(), text.end(), '_', ' ');
  Letter(easel, text, 30, easel.w / 2 + 20, body.h / 2 + 12, easel.wish.First());
}

}  // namespace

const Rules kViewRules = {
    {"word", DrawWord},       {"logo", DrawLogo},       {"scene", DrawScene},
    {"welcome", DrawWelcome}, {"loading", DrawLoading}, {"sign-button", DrawSignButton},
};

}  // namespace content
