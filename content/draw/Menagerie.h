// Pets that breathe, blink, walk and run. The source animals look left and stand still: a frame bends the
// picture, legs and tail more than the body, and closes the eyes that animals.table knows.
#pragma once

#include "content/draw/Painter.h"

namespace content {

class Menagerie {
 public:
  // What a pet looks like: from level 7 on it wears something, and it grows.
  enum class Look { Young, Grown, Proud };

  // The pictures that the game asks for, by their number.
  struct View {
    int number, frames;
    bool isOfWorld;  // scaled like the ground, not like the interface
    const char* name;
    const char *webSizes, *deviceSizes;  // the codes of the sizes that are asked for
  };
  static const std::vector<View> kViews;
  static const View* Find(int number);

  Menagerie(const Tables& tables, const Painter& painter) : fTables(tables), fPainter(painter) {}

  // One frame, as a square of `size` pixels.
  Picture Frame(const std::string& animal, const View& view, int frame, Look look, int size) const;

 private:
  Picture Blinking(const std::string& animal, double closed) const;
  Picture Face(const std::string& animal, int size) const;
  void Dress(Picture& onto, const std::string& animal, Look look) const;

  const Tables& fTables;
  const Painter& fPainter;
};

}  // namespace content
