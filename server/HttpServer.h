// HTTP on 127.0.0.1 and nowhere else, run by its owner's loop: nothing happens outside Poll(). A late answer
// holds up no other one.
#pragma once

#include <chrono>
#include <memory>

#include "platform/net/Http.h"

struct MHD_Connection;
struct MHD_Daemon;

namespace server {

using namespace util;
using platform::FindHeader;
using platform::HttpHeaders;

struct Request {
  std::string method, path;  // without its escapes
  HttpHeaders headers;
  Bytes body;
  HttpHeaders values;  // of the address and of a form, whose files are values, too

  std::string Header(std::string_view name) const { return Find(headers, name); }
  std::string Value(std::string_view name) const { return Find(values, name); }

 private:
  static std::string Find(const HttpHeaders& among, std::string_view name) {
    const std::string* value = FindHeader(among, name);
    return value ? *value : "";
  }
};

struct Reply {
  int status = 200;
  HttpHeaders headers;
  Bytes body;

  // How it leaves, when trouble was ordered.
  static constexpr int64_t NEVER = -1;
  int64_t delayMs = 0;             // NEVER: the connection stays open, without a word
  bool isCut = false;              // the connection closes instead
  std::optional<size_t> cutAfter;  // or after so many bytes of the body

  // Asked now and then until it gives the true reply, for what takes longer than others may wait.
  std::function<std::optional<Reply>()> later;
};

class HttpServer {
 public:
  using Handler = std::function<Reply(const Request&)>;

  // Port 0 takes a free one. Throws when it cannot listen.
  HttpServer(int port, Handler handler);
  HttpServer(const HttpServer&) = delete;
  ~HttpServer();

  int Port() const { return fPort; }
  void Poll(int waitMs);

 private:
  using Clock = std::chrono::steady_clock;
  struct Exchange;
  struct Callbacks;  // for the library
  void Answer(Exchange& exchange);
  void Schedule(Exchange& exchange);

  Handler fHandler;
  MHD_Daemon* fDaemon = nullptr;
  int fPort = 0;
  bool IsDue(Exchange& exchange, int& waitMs);

  std::vector<Exchange*> fWaiting;  // with answers that come later or never
};

}  // namespace server
