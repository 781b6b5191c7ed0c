// A colour in parts of 1, not multiplied by its alpha.
#pragma once

#include <algorithm>
#include <string_view>

namespace content {

struct Colour {
  float r = 0, g = 0, b = 0, a = 1;

  static Colour Hex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
  Colour Alpha(float alpha) const { return {r, g, b, alpha}; }
  Colour Mixed(const Colour& other, float part) const {
    auto mix = [part](float from, float to) { return from + (to - from) * part; };
    return {mix(r, other.r), mix(g, other.g), mix(b, other.b), mix(a, other.a)};
  }
  Colour Lighter(float part) const { return Mixed({1, 1, 1, a}, part); }
  // Toward a warm dark, never toward grey.
  Colour Darker(float part) const { return Mixed({r * r * 0.35f, g * g * 0.28f, b * b * 0.4f, a}, part); }
};

}  // namespace content
