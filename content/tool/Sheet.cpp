#include "content/tool/Sheet.h"

namespace content {

Picture Sheet::Drawn() const {
  constexpr int sheetWidth = 1600, gap = 10, textSize = 11;
  Picture nothing(1, 1);
  cairo_t* ruler = cairo_create(nothing.Surface());
  auto choose = [&](cairo_t* cairo) {
    cairo_select_font_face(cairo, "Open Sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cairo, textSize);
  };
  choose(ruler);

  struct Spot {
    int x, y;
  };
  std::vector<Spot> spots;
  int x = gap, y = gap, row = 0;
  for (const Item& item : fItems) {
    if (!item.picture) {
      if (x > gap) x = gap, y += row + gap, row = 0;
      spots.push_back({x, y});
      continue;
    }
    cairo_text_extents_t text;
    cairo_text_extents(ruler, item.name.c_str(), &text);
    const int width = std::max(item.picture.Width(), int(text.x_advance));
    if (x + width + gap > sheetWidth && x > gap) x = gap, y += row + gap, row = 0;
    spots.push_back({x, y});
    x += width + gap;
    row = std::max(row, item.picture.Height() + textSize + 3);
  }
  cairo_destroy(ruler);

  Picture sheet(sheetWidth, y + row + gap);
  cairo_t* cairo = cairo_create(sheet.Surface());
  cairo_set_source_rgb(cairo, 0.72, 0.84, 0.62);
  cairo_paint(cairo);
  choose(cairo);
  for (size_t i = 0; i < fItems.size(); i++) {
    const auto& [picture, name] = fItems[i];
    if (!picture) continue;
    cairo_set_source_surface(cairo, picture.Surface(), spots[i].x, spots[i].y);
    cairo_paint(cairo);
    cairo_set_source_rgb(cairo, 0.15, 0.2, 0.1);
    cairo_move_to(cairo, spots[i].x, spots[i].y + picture.Height() + textSize);
    cairo_show_text(cairo, name.c_str());
  }
  cairo_destroy(cairo);
  return sheet;
}

}  // namespace content
