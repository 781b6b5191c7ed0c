// A web page as an object of the native stage, as an offer wall wants it. No browser lives inside of the
// program: it shows whose page it is, and a click opens it in a window of its own.
#pragma once

#include "platform/native/TextField.h"

namespace platform {

class PageView : public TextField {
 public:
  explicit PageView(std::string url) : fUrl(std::move(url)) {}
  void Construct() override;
  const std::string& url() const { return fUrl; }

 private:
  std::string fUrl;
};

}  // namespace platform
