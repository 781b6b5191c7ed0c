// What the plain theme draws instead of loading it.
#include "platform/data/Bitmap.h"
#include "tests/scenes/plain/PlainTheme.h"

using namespace ui;

// Fills a shape, given by the distance of a point from its edge inwards, and draws a line along that edge.
template <class Inside>
static Ref<Texture> Paint(int width, int height, uint32_t rgb, uint32_t edge, Inside inside) {
  const auto cover = [](double distance) {
    return uint32_t(std::clamp(distance + 0.5, 0.0, 1.0) * 255 + 0.5) << 24;
  };
  platform::Bitmap picture(width, height, edge);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const double distance = inside(Point{x + 0.5, y + 0.5});
      picture.row(y)[x] = platform::Over(cover(distance) | edge, cover(distance - 1) | rgb);
    }
  }
  return Make<Texture>(picture);
}

static uint32_t EdgeOf(uint32_t rgb) { return rgb >> 1 & 0x7F7F7F; }

Ref<NineSliceTextures> PlainTheme::Panel(uint32_t rgb, int radius) {
  struct Drawn {
    std::map<std::pair<uint32_t, int>, Ref<NineSliceTextures>> panels;
  };
  Ref<NineSliceTextures>& panel = Context::Of<Drawn>().panels[{rgb, radius}];
  if (panel) return panel;
  const int size = 2 * radius + 2;
  const Ref<Texture> picture = Paint(size, size, rgb, EdgeOf(rgb), [&](const Point& at) {
    const auto beyond = [&](double v) { return std::max({radius - v, v - (size - radius), 0.0}); };
    return radius - std::hypot(beyond(at.x), beyond(at.y));
  });
  return panel = Make<NineSliceTextures>(picture, Rect{double(radius), double(radius), 2, 2});
}

Ref<platform::Image> PlainTheme::Arrow(Callout::Side side, uint32_t rgb) {
  constexpr int kLength = 9, kBreadth = 16;  // its last row covers the edge of what it belongs to
  const bool isUpright = side == Callout::Side::TOP || side == Callout::Side::BOTTOM;
  const bool isFirst = side == Callout::Side::TOP || side == Callout::Side::LEFT;
  const int width = isUpright ? kBreadth : kLength, height = isUpright ? kLength : kBreadth;
  return Make<platform::Image>(Paint(width, height, rgb, EdgeOf(rgb), [&](const Point& at) {
    const double along = isUpright ? at.y : at.x, across = isUpright ? at.x : at.y;
    return ((isFirst ? along : kLength - along) - std::abs(across - kBreadth / 2)) * M_SQRT1_2;
  }));
}

// From a line of some width.
static double InStroke(const Point& at, const Point& from, const Point& to, double width) {
  const double dx = to.x - from.x, dy = to.y - from.y;
  const double along =
      std::clamp(((at.x - from.x) * dx + (at.y - from.y) * dy) / (dx * dx + dy * dy), 0.0, 1.0);
  return width / 2 - std::hypot(at.x - from.x - along * dx, at.y - from.y - along * dy);
}

static double InSign(PlainTheme::Sign sign, const Point& at) {
  if (sign == PlainTheme::Sign::CHECK)
    return std::max(InStroke(at, {3.5, 8.5}, {6.5, 12}, 2.5), InStroke(at, {6.5, 12}, {12.5, 4}, 2.5));
  if (sign == PlainTheme::Sign::CROSS)
    return std::max(InStroke(at, {4, 4}, {12, 12}, 2.5), InStroke(at, {12, 4}, {4, 12}, 2.5));
  const bool isUpper = at.y < 9;
  return 7.5 -
         std::hypot((at.x - 8) * (isUpper ? 1.4 - at.y / 45 : 1.2), (at.y - 9) * (isUpper ? 0.85 : 1.1));
}

Ref<platform::Image> PlainTheme::Picture(Sign sign, uint32_t rgb) {
  struct Drawn {
    std::map<Sign, Ref<Texture>> textures;
  };
  Ref<Texture>& texture = Context::Of<Drawn>().textures[sign];
  if (!texture)
    texture = Paint(16, 16, 0xFFFFFF, 0xFFFFFF, [&](const Point& at) { return InSign(sign, at); });
  const Ref<platform::Image> image = Make<platform::Image>(texture);
  image->setColour(rgb);
  return image;
}
