// Keys and ids that must be secret or merely unlike any other. They are made up once and kept in a file of
// the build folder, so that a second run writes the same bytes and no key stands in the sources.
#pragma once

#include <map>

#include "util/util.h"

namespace content {

using namespace util;

class Secrets {
 public:
  explicit Secrets(std::string file);
  // Puts made-up signs in the place of each {digits 16}, {hex 18} or {base64 294}.
  std::string Fill(const std::string& name, std::string text);

 private:
  std::string Make(const std::string& kind, int length);
  std::string fFile;
  std::map<std::string, std::string> fKnown;
};

}  // namespace content
