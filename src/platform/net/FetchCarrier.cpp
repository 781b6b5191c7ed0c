#ifdef __EMSCRIPTEN__
#include <emscripten.h>

#include "platform/data/Json.h"
#include "platform/net/Http.h"

namespace platform {

// The page's side calls these between turns, and never once its exchange has been stopped.
extern "C" {

EMSCRIPTEN_KEEPALIVE uint8_t* HttpRoom(HttpAnswer* answer, int count) {  // for bytes that have come
  answer->data.resize(answer->data.size() + size_t(count));
  answer->hasNews = true;
  return answer->data.data() + answer->data.size() - count;
}

EMSCRIPTEN_KEEPALIVE void HttpHeader(HttpAnswer* answer, const char* name, const char* value) {
  answer->headers.emplace_back(name, value);
}

EMSCRIPTEN_KEEPALIVE void HttpStatus(HttpAnswer* answer, int status) {
  answer->status = status;
  answer->hasNews = true;
}

EMSCRIPTEN_KEEPALIVE void HttpEnd(HttpAnswer* answer, const char* failure) {
  answer->end(*failure ? std::optional(HttpError{HttpError::IO, failure}) : std::nullopt);
}
}

// clang-format off
EM_JS(int, StartFetch, (HttpAnswer* answer, const char* method, const char* url, const char* headers,
                        const uint8_t* body, int size), {
  var exchanges = Module.httpExchanges || (Module.httpExchanges = {last: 0});
  var id = ++exchanges.last;
  var stop = exchanges[id] = new AbortController();
  var options = {method: UTF8ToString(method), headers: JSON.parse(UTF8ToString(headers)), signal: stop.signal};
  if (options.method == 'POST') options.body = HEAPU8.slice(body, body + size);
  function end(failure) {
    if (!exchanges[id]) return;
    delete exchanges[id];
    ccall('HttpEnd', null, ['number', 'string'], [answer, failure]);
  }
  fetch(UTF8ToString(url), options).then(function(response) {
    if (!exchanges[id]) return;
    response.headers.forEach(function(value, name) {
      ccall('HttpHeader', null, ['number', 'string', 'string'], [answer, name, value]);
    });
    _HttpStatus(answer, response.status);
    var reader = response.body.getReader();
    function read() {
      return reader.read().then(function(part) {
        if (part.done) return end("");
        if (!exchanges[id]) return;
        var room = _HttpRoom(answer, part.value.length);
        HEAPU8.set(part.value, room);
        return read();
      });
    }
    return read();
  }).catch(function(error) { end(String(error) || 'failed'); });
  return id;
});

EM_JS(void, StopFetch, (int id), {
  var stop = Module.httpExchanges[id];
  delete Module.httpExchanges[id];
  if (stop) stop.abort();
});
// clang-format on

namespace {

class FetchCarrier : public HttpCarrier {
 public:
  std::shared_ptr<void> start(const HttpRequest& request, HttpAnswer& answer) override {
    const Ref<Bag> headers = Make<Bag>();
    for (const auto& [name, value] : request.headers) Put(*headers, name, value);
    const int id = StartFetch(&answer, request.method.c_str(), request.url.c_str(),
                              WriteJson(headers).c_str(), request.body.data(), int(request.body.size()));
    return std::shared_ptr<void>(nullptr, [id](void*) { StopFetch(id); });
  }
  void poll(int) override {}  // the page tells by itself, once the program has returned to it
  bool canWait() const override { return false; }
};

}  // namespace

std::unique_ptr<HttpCarrier> HttpCarrier::Create() { return std::make_unique<FetchCarrier>(); }

}  // namespace platform
#endif
