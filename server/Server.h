// The local server: one process, one thread, 127.0.0.1 only. Nothing happens outside Poll(), so a test may
// also run one beside its client.
#pragma once

#include "server/Control.h"

namespace server {

class Server {
 public:
  explicit Server(const Options& options)
      : fParts(options), fHttp(options.port, [this](const Request& r) { return Answer(r); }) {}

  int Port() const { return fHttp.Port(); }
  void Poll(int waitMs) { fHttp.Poll(waitMs); }

  // The same as POST /control.
  Var Do(const Var& order) { return fControl.Do(order); }

 private:
  Reply Answer(const Request& request);
  Reply Route(const Request& request);
  Reply Obey(const Request& request);

  Parts fParts;
  Control fControl{fParts};
  HttpServer fHttp;
};

}  // namespace server
