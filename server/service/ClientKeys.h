// The client's secrets: each names one application in one network, and is all by which a client says what it
// is. They stand in the configurations that the builds embed.
#pragma once

#include <optional>

#include "util/util.h"

namespace server {

using namespace util;

class ClientKeys {
 public:
  explicit ClientKeys(std::string content) : fContent(std::move(content)) {}

  struct Client {
    int network, app;
  };
  std::optional<Client> Find(std::string_view secret) const;

 private:
  std::string fContent;
};

}  // namespace server
