// JSON to and from Var: objects are Bags, so members keep their order, and arrays are Vars. Field, Item,
// ToText and ToNumber read whatever came without ever failing.
#pragma once

#include "platform/data/Result.h"

namespace platform {

Result<Var> ParseJson(std::string_view text);
std::string WriteJson(const Var& value);  // dates as milliseconds, bytes as Base64, other objects as null

}  // namespace platform
