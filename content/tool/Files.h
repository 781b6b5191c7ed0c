#pragma once

#include "util/util.h"

namespace content {

using namespace util;

Bytes ReadFile(const std::string& path);                      // throws when there is none
void WriteFile(const std::string& path, const Bytes& bytes);  // makes the folders, replaces the file whole

}  // namespace content
