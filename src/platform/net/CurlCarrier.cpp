/*
 * Carries HTTP requests with libcurl, all of them on one multi handle, wherever the program isn't
 * built for Emscripten. Starting a request sets up an Exchange and returns it as an opaque
 * pointer; poll then does the work, and during it the callbacks below fill the caller's answer.
 * When libcurl reports the end of a request, the Exchange is found again through the handle's
 * private pointer and closes the answer.
 */
#ifndef __EMSCRIPTEN__
#include <curl/curl.h>

#include "platform/net/Http.h"

namespace platform {

namespace {

using Multi = std::shared_ptr<CURLM>;

// One request under way. It only refers to the answer, which therefore has to outlive it, but it
// shares the multi handle, so it can still take itself out when the carrier has gone first.
struct Exchange {
  Multi multi;
  HttpAnswer& answer;
  Bytes body;
  size_t sent = 0;
  CURL* easy = curl_easy_init();
  curl_slist* headers = nullptr;

  Exchange(Multi m, HttpAnswer& a, Bytes b) : multi(std::move(m)), answer(a), body(std::move(b)) {}
  ~Exchange() {
    // A handle has to leave the multi handle before it is cleaned up, and the header list, which
    // libcurl uses without copying, must last until then.
    curl_multi_remove_handle(multi.get(), easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }

  size_t send(char* to, size_t most) {
    // Once everything is sent the count is 0, which tells libcurl that the body is complete.
    const size_t count = std::min(most, body.size() - sent);
    std::copy_n(body.begin() + int64_t(sent), count, to);
    sent += count;
    return count;
  }
  void readHeader(std::string_view line) {
    answer.hasNews = true;
    if (line.starts_with("HTTP/")) {  // the last block counts: others said "continue"
      answer.headers.clear();
      return;
    }
    const size_t colon = line.find(':');
    if (colon != line.npos)
      answer.headers.emplace_back(Trimmed(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
    // The blank line ends a block of headers. After an interim block the final one sets the status
    // again.
    if (Trimmed(line).empty()) answer.status = int(info<long>(CURLINFO_RESPONSE_CODE));
  }
  void finish(CURLcode result) {
    if (result == CURLE_SEND_FAIL_REWIND) result = CURLE_GOT_NOTHING;  // see RefuseToRepeat
    // Redirects aren't followed here; the address is passed on with the answer.
    if (const char* url = info<char*>(CURLINFO_REDIRECT_URL)) answer.redirect = url;
    // Only these two failures show that no connection came about. After any other the server may
    // have received the request, so it counts as sent.
    answer.wasSent = result != CURLE_COULDNT_CONNECT && result != CURLE_COULDNT_RESOLVE_HOST;
    if (result == CURLE_OK)
      answer.end();
    else
      answer.end(HttpError{HttpError::IO, curl_easy_strerror(result)});
  }
  template <class T>
  T info(CURLINFO which) const {
    T value{};
    curl_easy_getinfo(easy, which, &value);
    return value;
  }
};

size_t Read(char* to, size_t size, size_t count, void* exchange) {
  return static_cast<Exchange*>(exchange)->send(to, size * count);
}
size_t Write(const char* from, size_t size, size_t count, void* exchange) {
  HttpAnswer& answer = static_cast<Exchange*>(exchange)->answer;
  answer.data.Append(std::string_view(from, size * count));
  answer.hasNews = true;
  // A smaller number than was offered would make libcurl abort the transfer.
  return size * count;
}
size_t ReadHeader(const char* from, size_t size, size_t count, void* exchange) {
  static_cast<Exchange*>(exchange)->readHeader({from, size * count});
  return size * count;
}
// When a kept connection turns out to be closed, the library would send the request again. The server may
// have acted on the first one, so the caller decides about that.
int RefuseToRepeat(void*, curl_off_t, int) { return CURL_SEEKFUNC_FAIL; }

class CurlCarrier : public HttpCarrier {
 public:
  std::shared_ptr<void> start(const HttpRequest& request, HttpAnswer& answer) override {
    // The body is copied into the exchange because Read takes from it during later polls, after
    // this call has returned.
    const auto exchange = std::make_shared<Exchange>(fMulti, answer, request.body);
    CURL* easy = exchange->easy;
    // A name without a value removes the header that libcurl would add itself for larger bodies,
    // and with it the wait for the server's "continue".
    exchange->headers = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : request.headers)
      exchange->headers = curl_slist_append(exchange->headers, (name + ": " + value).c_str());
    curl_easy_setopt(easy, CURLOPT_PRIVATE, exchange.get());
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, exchange->headers);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_NOPROXY, "localhost,127.0.0.1,[::1]");
    // Keeps libcurl from using signals, for example for timeouts while a name is looked up.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Write);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, exchange.get());
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, ReadHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, exchange.get());
    if (request.method == "POST") {
      // No body is handed over as a field, so libcurl asks Read for it and needs the size in
      // advance.
      curl_easy_setopt(easy, CURLOPT_POST, 1L);
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
      curl_easy_setopt(easy, CURLOPT_READFUNCTION, Read);
      curl_easy_setopt(easy, CURLOPT_READDATA, exchange.get());
      curl_easy_setopt(easy, CURLOPT_SEEKFUNCTION, RefuseToRepeat);
    }
    curl_multi_add_handle(fMulti.get(), easy);
    // The caller's pointer keeps the request alive; letting go of it early cancels the transfer
    // through the destructor.
    return exchange;
  }

  void poll(int waitMs) override {
    // Works once before waiting, so that a request that has just ended is reported without delay.
    // With waitMs 0 the call never waits.
    if (Work() || waitMs == 0) return;
    curl_multi_poll(fMulti.get(), nullptr, 0, waitMs, nullptr);
    Work();
  }

 private:
  bool Work() {  // whether a request ended
    int left = 0, running = 0;
    curl_multi_perform(fMulti.get(), &running);
    bool hasEnded = false;
    while (const CURLMsg* message = curl_multi_info_read(fMulti.get(), &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      Exchange* exchange = nullptr;
      // The exchange was stored as the private pointer in start, and it must still exist here; its
      // destructor takes the handle out of the multi handle.
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
      exchange->finish(message->data.result);
      hasEnded = true;
    }
    return hasEnded;
  }

  // Cleaned up when the last owner lets go, be it the carrier or an exchange.
  Multi fMulti{curl_multi_init(), curl_multi_cleanup};
};

}  // namespace

std::unique_ptr<HttpCarrier> HttpCarrier::Create() { return std::make_unique<CurlCarrier>(); }

}  // namespace platform
#endif
