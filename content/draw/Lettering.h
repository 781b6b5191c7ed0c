// Words as shapes.
#pragma once

#include <mutex>

#include "content/draw/Clay.h"

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace content {

class Lettering {
 public:
  explicit Lettering(const std::string& fontFile);
  ~Lettering();
  Lettering(const Lettering&) = delete;

  // Centred on x; y is the line on which the letters stand.
  Shape Word(const std::string& text, double size, double x, double y) const;
  double Width(const std::string& text, double size) const;

 private:
  void Trace(cairo_t* cairo, const std::string& text, double size, double x, double y, double* width) const;

  FT_LibraryRec_* fLibrary = nullptr;
  FT_FaceRec_* fFace = nullptr;
  mutable std::mutex fMutex;
};

}  // namespace content
