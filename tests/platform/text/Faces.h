// The machine's own fonts stand in for those of the editions.
#pragma once

#include <fstream>
#include <iterator>

#include "platform/text/Typeface.h"

inline util::Bytes FontFile(const std::string& name) {
  std::ifstream file("/usr/share/fonts/truetype/dejavu/" + name, std::ios::binary);
  if (!file) throw std::runtime_error("Missing font " + name);
  return util::Bytes(std::string(std::istreambuf_iterator<char>(file), {}));
}
