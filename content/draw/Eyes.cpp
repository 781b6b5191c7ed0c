#include "content/draw/Eyes.h"

#include "content/draw/Colour.h"

namespace content {

namespace {

Colour ColourOf(uint32_t pixel) { return Colour::Hex(pixel & 0xFFFFFF); }

// An ellipse that fades toward its edge from `hard`, 0 to 1, on; only where the animal is.
void Dab(cairo_t* cairo, double x, double y, double width, double height, const Colour& colour, double hard) {
  cairo_save(cairo);
  cairo_translate(cairo, x, y);
  cairo_scale(cairo, width / 2, height / 2);
  cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
  cairo_pattern_add_color_stop_rgba(fade, hard, colour.r, colour.g, colour.b, colour.a);
  cairo_pattern_add_color_stop_rgba(fade, 1, colour.r, colour.g, colour.b, 0);
  cairo_set_source(cairo, fade);
  cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
  cairo_fill(cairo);
  cairo_pattern_destroy(fade);
  cairo_restore(cairo);
}

}  // namespace

std::vector<Eye> EyesOf(const Row& animal) {
  std::vector<Eye> eyes;
  for (const std::string& part : animal.Parts("eyes")) {
    const std::vector<std::string> numbers = Split(part, ' ');
    if (numbers.size() != 4) animal.Fail("an eye has x, y, width and height");
    const double width = LeadingReal(numbers[2]), height = LeadingReal(numbers[3]);
    eyes.push_back({LeadingReal(numbers[0]), LeadingReal(numbers[1]), std::max(width * 1.8, 11.5),
                    std::max(height * 1.25, 15.0)});
  }
  return eyes;
}

void Open(Picture& animal, const std::vector<Eye>& eyes) {
  cairo_t* cairo = cairo_create(animal.Surface());
  cairo_set_operator(cairo, CAIRO_OPERATOR_ATOP);
  for (const Eye& eye : eyes) {
    const double w = eye.width, h = eye.height;
    Dab(cairo, eye.x + w * 0.9, eye.y + h * 0.85, w * 2, w * 1.5, Colour::Hex(0xFF5C7A, 0.42f), 0.2);
    Dab(cairo, eye.x, eye.y, w, h, Colour::Hex(0x2B1B22), 0.86);
    Dab(cairo, eye.x, eye.y + h * 0.26, w * 0.6, h * 0.3, Colour::Hex(0x8A5A4A, 0.75f), 0.1);
    Dab(cairo, eye.x - w * 0.14, eye.y - h * 0.22, w * 0.46, w * 0.46, Colour::Hex(0xFFFFFF), 0.7);
  }
  cairo_destroy(cairo);
}

// Draws the skin beside the eye over its upper part, and a lid where it ends.
void Close(Picture& picture, const Eye& eye, double closed) {
  const Colour dark = ColourOf(picture.Row(int(eye.y))[int(eye.x)]);
  const double reachX = eye.width / 2 + 2.5, reachY = eye.height / 2 + 2.5;
  const int left = std::max(0, int(eye.x - reachX - 1.5)),
            right = std::min(picture.Width() - 1, int(eye.x + reachX + 1.5));
  const double lid = eye.y - reachY + 2 * reachY * closed;
  for (int y = int(eye.y - reachY); y <= int(eye.y + reachY) && y < lid; y++) {
    if (y < 0 || y >= picture.Height()) continue;
    uint32_t* row = picture.Row(y);
    const bool hasLeft = row[left] >> 24 > 250, hasRight = row[right] >> 24 > 250;  // is there skin?
    const Colour from = ColourOf(row[hasLeft ? left : right]), to = ColourOf(row[hasRight ? right : left]);
    if (!hasLeft && !hasRight) continue;
    for (int x = left + 1; x < right; x++) {
      const double away = std::hypot((x - eye.x) / reachX, (y - eye.y) / reachY);
      if (away > 1 || row[x] >> 24 < 250) continue;
      const Colour skin = from.Mixed(to, float(x - left) / float(right - left));
      auto channel = [](float value) { return uint32_t(std::lround(value * 255)); };
      row[x] = 0xFF000000 | channel(skin.r) << 16 | channel(skin.g) << 8 | channel(skin.b);
    }
  }
  picture.Changed();
  cairo_t* cairo = cairo_create(picture.Surface());
  cairo_set_source_rgb(cairo, dark.r, dark.g, dark.b);
  cairo_set_line_width(cairo, 3.2);
  cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
  const double reach = eye.width * (closed < 1 ? 0.4 : 0.62), sag = closed < 1 ? -2 : 5;
  cairo_move_to(cairo, eye.x - reach, eye.y);
  cairo_curve_to(cairo, eye.x - reach / 2, eye.y + sag, eye.x + reach / 2, eye.y + sag, eye.x + reach, eye.y);
  cairo_stroke(cairo);
  cairo_destroy(cairo);
}

}  // namespace content
