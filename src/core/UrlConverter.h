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

// From the files that were downloaded in one piece, or else from those that were installed with the program;
// only what neither has comes from the content server.
class MobileUrlConverter : public IUrlConverter {
 public:
  static constexpr Literal FOLDER = "cdn/";  // in the program's storage

  explicit MobileUrlConverter(std::string contentRoot) : fRoot(std::move(contentRoot)) {}
  std::string ConvertUrl(const std::string& url) const override;

 private:
  const std::string fRoot;
};

}  // namespace core
