/*
 * Runs loaders against small local servers and compares what they report with short texts. Load
 * attaches a Listener, starts the request and advances the runtime, since answers are delivered
 * only while it runs. The result joins the status, the outcome and the loaded text, as in "404
 * ioError: gone". Other tests look at what the server received, at requests replaced, closed or
 * repeated, and at delays that count in the runtime's time and not in real time.
 */
#include "platform/net/Loader.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "tests/support/RawServer.h"

using namespace platform;

// What a loader told, in words.
struct Listener {
  // The handlers capture this, so a Listener has to stay where it was made for as long as its
  // connections live. Only the status is followed by a space; outcomes are added bare, so two in a
  // row run together.
  explicit Listener(const Ref<Loader>& loader) {
    connections.push_back(loader->onStatus.add([this](int status) { told += std::to_string(status) + " "; }));
    connections.push_back(loader->onComplete.add([this] { told += "complete"; }));
    connections.push_back(loader->onError.add([this](const HttpError& error) { told += error.kind; }));
  }
  std::string told;
  std::vector<Connection> connections;
};

static std::string Load(const Ref<Loader>& loader, HttpRequest request) {
  const Listener listener(loader);
  loader->load(std::move(request));
  Runtime::Current().advance(1);
  return listener.told + ": " + loader->text();
}

// "GET /a HTTP/1.1" becomes "GET /a", method and path without the version.
static std::string FirstLine(const std::string& request) { return request.substr(0, request.find(" HTTP")); }

TEST(Loader, ReportsHowARequestEnded) {
  const RawServer server([](const std::string& request) {
    const std::string path = FirstLine(request);
    // An empty answer makes the server close the connection without a word.
    if (path == "GET /cut") return std::string();
    if (path == "GET /half")
      return std::string("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf").substr(0);
    if (path == "GET /missing")
      return "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone" + std::string();
    if (path == "GET /old")
      return std::string("HTTP/1.1 302 Found\r\nLocation: /new\r\nContent-Length: 0\r\n\r\n");
    if (path == "GET /away")
      return std::string("HTTP/1.1 302 Found\r\nLocation: http://a.example/\r\nContent-Length: 0\r\n\r\n");
    if (path == "GET /inside")
      return std::string("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
    if (path == "GET /round")
      return std::string("HTTP/1.1 302 Found\r\nLocation: /round\r\nContent-Length: 0\r\n\r\n");
    return RawServer::Ok(path);
  });
  // In the address to be escaped, the space, the bar and both bytes of é are replaced, while the
  // %20 already there stays and doesn't become %2520. A redirect is followed to the same server,
  // but not to a foreign host, to a local file or round in circles.
  const struct {
    const char *says, *url, *want;
  } cases[] = {
      {"a page", "/a", "200 complete: GET /a"},
      {"what an address cannot hold is escaped, once", "/!w/a b|\xC3\xA9%20,c",
       "200 complete: GET /!w/a%20b%7C%C3%A9%20,c"},
      {"an error status, with its body", "/missing", "404 ioError: gone"},
      {"a connection that closes", "/cut", "ioError: "},
      {"a page that moved", "/old", "200 complete: GET /new"},
      {"a page that moved to where we don't go", "/away", "securityError: "},
      {"a page that says it is a file of ours", "/inside", "securityError: "},
      {"a page that moves for ever", "/round", "ioError: "},
  };
  const Ref<Loader> loader = Make<Loader>();
  // One loader serves all cases, so nothing may linger from the case before: after "gone" the
  // closed connection has to leave an empty text.
  for (const auto& c : cases) EXPECT_EQ(c.want, Load(loader, {server.url + c.url})) << c.says;
  // A ByteStream takes an error status for a completed load, where a plain Loader reports ioError.
  // The body is kept by both.
  EXPECT_EQ("404 complete: gone", Load(Make<ByteStream>(), {server.url + "/missing"}));
  EXPECT_EQ("ioError: ", Load(loader, {"http://127.0.0.1:1/nobody"}));
  EXPECT_EQ("securityError: ", Load(loader, {"http://example.com/"}));
  // What stands before the @ is a user name, so the host here is example.com and not the local
  // machine.
  EXPECT_EQ("securityError: ", Load(loader, {"http://127.0.0.1@example.com/"}));
  EXPECT_EQ("securityError: ", Load(loader, {"ftp://127.0.0.1/"}));
}

TEST(Loader, SendsFormsAndHeaders) {
  std::string seen;
  const RawServer server([&](const std::string& request) {
    seen = request;
    return RawServer::Ok("");
  });
  HttpRequest request{server.url + "/form", "POST"};
  request.setForm({{"name", "Ann & Bob"}, {"count", 5}});
  request.headers.emplace_back("Range", "bytes=0-9");
  Load(Make<Loader>(), request);
  // In a form the space becomes a plus and the ampersand %26, or else the name would end at "Ann".
  // The check on the end of the request also proves that nothing follows the form.
  EXPECT_TRUE(seen.ends_with("\r\n\r\nname=Ann+%26+Bob&count=5"));
  EXPECT_NE(seen.npos, seen.find("Range: bytes=0-9\r\n"));
}

// The server may have acted on a request whose answer was lost.
TEST(Loader, NeverSendsAPostTwice) {
  int posts = 0;
  const RawServer server([&](const std::string& request) {
    const bool isPost = request.starts_with("POST");
    posts += isPost;
    return isPost ? "" : RawServer::Ok("");
  });
  const Ref<Loader> loader = Make<Loader>();
  Load(loader, {server.url});  // leaves an open connection
  // The server closes without answering on a connection that was already in use, the case in which
  // a client is tempted to try again. The count shows that it didn't.
  EXPECT_EQ("ioError: ", Load(loader, {server.url, "POST", {}, Bytes("pay")}));
  EXPECT_EQ(1, posts);
}

TEST(Loader, ReadsLocalFiles) {
  const Ref<Loader> loader = Make<Loader>();
  // Relies on the tests being run from the directory that holds README.md. The 23 letters are the
  // 14 of "200 complete: " and the first 9 of the file.
  EXPECT_EQ(
      "200 complete: # Hollowm",
      Load(loader, {"file://" + std::filesystem::current_path().string() + "/README.md"}).substr(0, 23));
  EXPECT_EQ("ioError: ", Load(loader, {"file:///none/such%20file"}));
}

TEST(Loader, ANewRequestSilentlyReplacesTheRunningOne) {
  const RawServer server([](const std::string& request) { return RawServer::Ok(FirstLine(request)); });
  const Ref<Loader> loader = Make<Loader>();
  Listener listener(loader);
  loader->load({server.url + "/first"});
  // The first request is replaced before the runtime has advanced, so neither listener hears of
  // it. The closed one is just as silent, and the outer listener ends with a single "200
  // complete".
  EXPECT_EQ("200 complete: GET /second", Load(loader, {server.url + "/second"}));
  loader->load({server.url + "/closed"});
  loader->close();
  Runtime::Current().advance(100);
  EXPECT_EQ("200 complete", listener.told);
  EXPECT_EQ(0u, Http::Current().pendingRequests());
}

TEST(Loader, ARequestMayBeLoadedAgainFromItsOwnError) {
  int tries = 0;
  const RawServer server([&](const std::string&) { return ++tries < 4 ? "" : RawServer::Ok("at last"); });
  const Ref<Loader> loader = Make<Loader>();
  // self is a plain pointer because the loader keeps this listener: a Ref in it would make the
  // loader hold itself. The first three tries fail and each starts the next from within the error;
  // the fourth is answered.
  loader->Keep(loader->onError.add([&, self = loader.get()] { self->load({server.url}); }));
  loader->load({server.url});
  Runtime::Current().advance(50);
  EXPECT_EQ("at last", loader->text());
}

TEST(Http, ADrivenServerLearnsTheTimeAndItsAnswersWait) {
  std::vector<std::string> driven;
  const RawServer server([&](const std::string& request) {
    // Cuts out the header's value; 10 is the length of "X-Driven: ".
    const size_t at = request.find("X-Driven: ") + 10;
    driven.push_back(request.substr(at, request.find('\r', at) - at));
    if (request.starts_with("GET /never")) return RawServer::Ok("", "X-Delay: never\r\n");
    return RawServer::Ok("", request.starts_with("GET /late") ? "X-Delay: 250\r\n" : "");
  });
  Runtime& runtime = Runtime::Current();
  const Ref<Loader> loader = Make<Loader>();
  Load(loader, {server.url});
  runtime.advance(1000);
  Load(loader, {server.url});

  Listener listener(loader);
  loader->load({server.url + "/late"});
  // The delay of 250 counts in the runtime's time, so the answer is still held back at 249 and
  // comes with the next millisecond.
  runtime.advance(249);
  EXPECT_EQ("", listener.told);
  runtime.advance(1);
  EXPECT_EQ("200 complete", listener.told);

  loader->load({server.url + "/never"});
  // A request without an answer is given up somewhere between 39900 and 40100 ms.
  runtime.advance(39900);
  EXPECT_EQ("200 complete", listener.told);
  runtime.advance(200);
  EXPECT_EQ("200 completeioError", listener.told);
  // Each value is the time since the request before: 1 + 1000, then 1, then 249 + 1. The first is
  // left out, as no request of this test precedes it.
  EXPECT_EQ((std::vector<std::string>{"1001", "1", "250"}), std::vector(driven.begin() + 1, driven.end()));
}
