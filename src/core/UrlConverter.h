// Where content is loaded from: an installed program has much of it in its own folders.
#pragma once

#include <string>

#include "util/util.h"

namespace core {

using namespace util;

class IUrlConverter {
 public:
  virtual ~IUrlConverter() = default;
  virtual std::string ConvertUrl(const std::string& url) const = 0;
};

// From the address itself.
class BaseUrlConverter : public IUrlConverter {
 public:
  std::string ConvertUrl(const std::string& url) const final { return url; }
};

}  // namespace core
