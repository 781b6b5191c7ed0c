#include "content/draw/Marks.h"

namespace content {

namespace {

using Strokes = std::vector<std::vector<std::pair<double, double>>>;  // in a box of 1 x 1

const std::map<std::string, Strokes> kStrokes = {
    {"tick", {{{0, 0.55}, {0.36, 0.9}, {1, 0.1}}}},
    {"cross", {{{0.08, 0.08}, {0.92, 0.92}}, {{0.92, 0.08}, {0.08, 0.92}}}},
    {"plus", {{{0.5, 0}, {0.5, 1}}, {{0, 0.5}, {1, 0.5}}}},
    {"up", {{{0.5, 0.95}, {0.5, 0.1}}, {{0.1, 0.5}, {0.5, 0.08}, {0.9, 0.5}}}},
    {"down", {{{0.5, 0.05}, {0.5, 0.9}}, {{0.1, 0.5}, {0.5, 0.92}, {0.9, 0.5}}}},
    {"minus", {{{0, 0.5}, {1, 0.5}}}},
    {"info", {{{0.5, 0.42}, {0.5, 1}}, {{0.5, 0.02}, {0.5, 0.03}}}},
    {"move",
     {{{0.5, 0}, {0.5, 1}},
      {{0, 0.5}, {1, 0.5}},
      {{0.34, 0.14}, {0.5, 0}, {0.66, 0.14}},
      {{0.34, 0.86}, {0.5, 1}, {0.66, 0.86}},
      {{0.14, 0.34}, {0, 0.5}, {0.14, 0.66}},
      {{0.86, 0.34}, {1, 0.5}, {0.86, 0.66}}}},
    {"fullscreen",
     {{{0, 0.34}, {0, 0}, {0.34, 0}},
      {{0.66, 0}, {1, 0}, {1, 0.34}},
      {{1, 0.66}, {1, 1}, {0.66, 1}},
      {{0.34, 1}, {0, 1}, {0, 0.66}}}},
    {"minimize",
     {{{0, 0.34}, {0.34, 0.34}, {0.34, 0}},
      {{0.66, 0}, {0.66, 0.34}, {1, 0.34}},
      {{1, 0.66}, {0.66, 0.66}, {0.66, 1}},
      {{0.34, 1}, {0.34, 0.66}, {0, 0.66}}}},
};

// An arrow three quarters around.
void AddTurn(cairo_t* cairo, Box box, bool isRight) {
  const double x = box.x + box.w / 2, y = box.y + box.h / 2, radius = box.w * 0.42, tip = box.w * 0.26;
  const double end = isRight ? -M_PI * 0.08 : M_PI * 1.08;
  cairo_new_sub_path(cairo);
  if (isRight)
    cairo_arc(cairo, x, y, radius, M_PI * 0.3, M_PI * 1.92);
  else
    cairo_arc_negative(cairo, x, y, radius, M_PI * 0.7, -M_PI * 0.92);
  const double tipX = x + radius * std::cos(end), tipY = y + radius * std::sin(end), side = isRight ? 1 : -1;
  cairo_move_to(cairo, tipX - side * tip, tipY);
  cairo_line_to(cairo, tipX, tipY);
  cairo_line_to(cairo, tipX, tipY - tip);
}

void AddPaw(cairo_t* cairo, Box box) {
  auto pad = [&](double x, double y, double width, double height, double turned) {
    cairo_save(cairo);
    cairo_translate(cairo, box.x + x * box.w, box.y + y * box.h);
    cairo_rotate(cairo, turned);
    cairo_scale(cairo, width * box.w, height * box.h);
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
    cairo_close_path(cairo);
    cairo_restore(cairo);
  };
  pad(0.5, 0.7, 0.27, 0.22, 0);
  pad(0.12, 0.46, 0.11, 0.15, -0.4);
  pad(0.36, 0.2, 0.11, 0.16, -0.1);
  pad(0.64, 0.2, 0.11, 0.16, 0.1);
  pad(0.88, 0.46, 0.11, 0.15, 0.4);
}

// A rim with five holes.
void AddWheel(cairo_t* cairo, Box box) {
  const double x = box.x + box.w / 2, y = box.y + box.h / 2, radius = box.w / 2;
  cairo_new_sub_path(cairo);
  cairo_arc(cairo, x, y, radius, 0, 2 * M_PI);
  for (int hole = 0; hole < 5; hole++) {
    const double at = M_PI * (0.4 * hole - 0.5);
    const auto [near, far] = std::pair(0.34 * radius, 0.76 * radius);
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x, y, far, at - 0.42, at + 0.42);
    cairo_arc_negative(cairo, x, y, near, at + 0.28, at - 0.28);
    cairo_close_path(cairo);
  }
}

}  // namespace

Shape MarkShape(const std::string& name, Box box, double lineWidth) {
  if (name == "paw") return {[=](cairo_t* cairo) { AddPaw(cairo, box); }};
  if (name == "wheel")
    return {[=](cairo_t* cairo) {
      cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
      AddWheel(cairo, box);
    }};
  if (name.starts_with("turn-"))
    return {[=](cairo_t* cairo) { AddTurn(cairo, box, name == "turn-right"); }, lineWidth * 0.8};
  const auto found = kStrokes.find(name);
  if (found == kStrokes.end()) throw std::invalid_argument("there is no mark '" + name + "'");
  const double width = found->second.size() > 2 ? lineWidth * 0.72 : lineWidth;
  const Box inner = box.Inset(width / 2);
  return {[=, &strokes = found->second](cairo_t* cairo) {
            for (const auto& stroke : strokes) {
              cairo_new_sub_path(cairo);
              for (const auto& [x, y] : stroke)
                cairo_line_to(cairo, inner.x + x * inner.w, inner.y + y * inner.h);
            }
          },
          width};
}

}  // namespace content
