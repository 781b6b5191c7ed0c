// The local server beside its client, in one process and on driven time.
#pragma once

#include "platform/data/Json.h"
#include "platform/net/Http.h"
#include "platform/net/RemoteConnection.h"
#include "server/Server.h"
#include "tests/support/Morning.h"

struct LocalServer : platform::Source {
  explicit LocalServer(server::Options options = {}) : server(Testing(options)) {
    if (options.state.empty()) Do(kMorning);
  }
  void poll(int) override {
    if (platform::Http::Current().pendingRequests() > 0) server.Poll(0);  // nobody else asks
  }

  // Orders as tests write them: {'do': 'fail', 'how': 'refuse'}
  util::Var Do(std::string order) {
    std::replace(order.begin(), order.end(), '\'', '"');
    return server.Do(platform::ParseJson(order).value());
  }
  std::string Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(server.Port()) + path;
  }

  server::Server server;

 private:
  static server::Options Testing(server::Options options) {
    options.port = 0;
    options.control = true;
    return options;
  }
};
