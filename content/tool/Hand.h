// Stands for the drawing code of this program: another hand draws everything anew. The build writes it, from
// what it has compiled.
#pragma once

#include <string>

namespace content {

extern const std::string kHand;

}  // namespace content
