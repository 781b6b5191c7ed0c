// The system's clipboard. A page may read it only while the person pastes, so there the last paste is kept.
#pragma once

#include <string>

namespace platform {

class Clipboard {
 public:
  Clipboard();
  std::string read() const;
  void write(const std::string& text);
};

}  // namespace platform
