// The pictures that the game asks for of each pet or car, by their number.
#pragma once

#include <algorithm>
#include <vector>

namespace content {

struct View {
  int number, frames;
  bool isOfWorld;  // scaled like the ground, not like the interface
  const char* name;
  const char *webSizes, *deviceSizes;  // the codes of the sizes that are asked for
};

struct Views : std::vector<View> {
  using vector::vector;
  const View* Find(int number) const {  // null when there is none
    const auto found = std::find_if(begin(), end(), [&](const View& view) { return view.number == number; });
    return found == end() ? nullptr : &*found;
  }
};

}  // namespace content
