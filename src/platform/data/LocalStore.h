// Named values that outlive the program, and its sudden end: bytes, texts, whole numbers, booleans and lists
// of these. Each store is a small file of the player's storage directory, replaced whole at every change.
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

class LocalStore {
 public:
  explicit LocalStore(std::string_view name) : fPath("store/" + std::string(name)) {}

  Var get(std::string_view field) const;               // null when absent, which is not empty
  bool set(std::string_view field, const Var& value);  // null makes it absent; false when it wasn't kept

 private:
  Ref<Bag> Read() const;
  std::string fPath;
};

}  // namespace platform
