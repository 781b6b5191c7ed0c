// What a new player owns: the values of the file that the client embeds too.
#pragma once

#include "base/record/BitVector.h"

namespace server {

using namespace util;

class NewPlayerData {
 public:
  explicit NewPlayerData(std::string content) : fContent(std::move(content)) {}

  // The stored form of a value, by its name in the client's request: "hm-…" or "mv-…".
  std::optional<Bytes> Find(const std::string& name) const;

 private:
  std::string fContent;
};

}  // namespace server
