#pragma once

#include <stdexcept>
#include <string>

namespace base {

// Thrown by an operation that only some subclasses have; where all must have it, it is pure virtual.
struct NotImplementedError : std::logic_error {
  explicit NotImplementedError(const std::string& message = "Implement in subclass") : logic_error(message) {}
};

}  // namespace base
