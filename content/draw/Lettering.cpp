#include "content/draw/Lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace content {

Lettering::Lettering(const std::string& fontFile) {
  if (FT_Init_FreeType(&fLibrary) || FT_New_Face(fLibrary, fontFile.c_str(), 0, &fFace))
    throw std::runtime_error("cannot read the font " + fontFile);
}

Lettering::~Lettering() { FT_Done_FreeType(fLibrary); }

namespace {

struct Pen {
  cairo_t* cairo;
  double x, y, unit;
  double lastX = 0, lastY = 0;
  double X(const FT_Vector* at) const { return x + double(at->x) * unit; }
  double Y(const FT_Vector* at) const { return y - double(at->y) * unit; }
  int To(const FT_Vector* at) {
    lastX = X(at), lastY = Y(at);
    return 0;
  }
};

const FT_Outline_Funcs kPen = {
    [](const FT_Vector* to, void* data) {
      Pen& pen = *static_cast<Pen*>(data);
      cairo_close_path(pen.cairo);
      cairo_move_to(pen.cairo, pen.X(to), pen.Y(to));
      return pen.To(to);
    },
    [](const FT_Vector* to, void* data) {
      Pen& pen = *static_cast<Pen*>(data);
      cairo_line_to(pen.cairo, pen.X(to), pen.Y(to));
      return pen.To(to);
    },
    [](const FT_Vector* bend, const FT_Vector* to, void* data) {
      Pen& pen = *static_cast<Pen*>(data);
      const double x = pen.X(bend), y = pen.Y(bend);
      cairo_curve_to(pen.cairo, (pen.lastX + 2 * x) / 3, (pen.lastY + 2 * y) / 3, (pen.X(to) + 2 * x) / 3,
                     (pen.Y(to) + 2 * y) / 3, pen.X(to), pen.Y(to));
      return pen.To(to);
    },
    [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* data) {
      Pen& pen = *static_cast<Pen*>(data);
      cairo_curve_to(pen.cairo, pen.X(first), pen.Y(first), pen.X(second), pen.Y(second), pen.X(to),
                     pen.Y(to));
      return pen.To(to);
    },
    0,
    0};

}  // namespace

void Lettering::Trace(cairo_t* cairo, const std::string& text, double size, double x, double y,
                      double* width) const {
  std::lock_guard lock(fMutex);
  const double unit = size / fFace->units_per_EM;
  double pen = x;
  for (size_t at = 0; at < text.size();) {
    if (FT_Load_Char(fFace, NextCodePoint(text, at), FT_LOAD_NO_SCALE)) continue;
    Pen drawing{cairo, pen, y, unit};
    if (cairo) {
      cairo_new_sub_path(cairo);
      FT_Outline_Decompose(&fFace->glyph->outline, &kPen, &drawing);
      cairo_close_path(cairo);
    }
    pen += double(fFace->glyph->advance.x) * unit;
  }
  if (width) *width = pen - x;
}

double Lettering::Width(const std::string& text, double size) const {
  double width = 0;
  Trace(nullptr, text, size, 0, 0, &width);
  return width;
}

Shape Lettering::Word(const std::string& text, double size, double x, double y) const {
  const double left = x - Width(text, size) / 2;
  return {[=, this](cairo_t* cairo) { Trace(cairo, text, size, left, y, nullptr); }};
}

}  // namespace content
