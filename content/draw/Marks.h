// Simple signs: "tick", "cross", "plus", "minus", "move", "info", "turn-left", "paw" …
#pragma once

#include "content/draw/Clay.h"

namespace content {

Shape MarkShape(const std::string& name, Box box, double lineWidth);

}  // namespace content
