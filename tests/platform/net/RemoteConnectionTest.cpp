/*
 * Tests remote calls against a server that reads and writes real AMF packets. Caller.Call only
 * queues a call; Hears advances the runtime, which sends the queued calls in one packet and hands
 * the answers to their listeners, and then returns and clears what was told. Results and refusals
 * go to the listeners of the single call, while a failed exchange is reported once through
 * onNetStatus. RawServer alone stands in where the answer has to be broken or missing.
 */
#include "platform/net/RemoteConnection.h"

#include <gtest/gtest.h>

#include "tests/support/RawServer.h"

using namespace platform;

// Answers packets of calls: `answers` sees each call, its answer goes back in the order of the calls.
struct AmfServer {
  using Respond = std::function<void(const AmfMessage& call, AmfPacket& answer)>;
  explicit AmfServer(Respond respond)
      : server([this, respond](const std::string& request) {
          // The packet starts behind the blank line that ends the HTTP headers, hence the 4 for
          // its two line ends. An unreadable packet makes value() throw.
          const auto calls = ReadAmfPacket(std::string_view(request).substr(request.find("\r\n\r\n") + 4));
          AmfPacket answer;
          ++packets;
          for (const AmfMessage& call : calls.value()) respond(call, answer);
          return RawServer::Ok(std::string(answer.bytes().Text()));
        }) {}
  // Stands before server, so that the count is set before the first request can raise it and
  // outlives the server that does so.
  int packets = 0;
  RawServer server;
};

struct Caller {
  explicit Caller(const std::string& url) {
    connection->connect(url);
    connection->Keep(connection->onNetStatus.add(
        [this](const Var& event) { told += "failed: " + ToText(Field(event, "description")) + " "; }));
  }
  void Call(const std::string& method, const Vars& arguments = {}) {
    connection->call(
        method,
        {[=, this](const Var& result) { told += method + "=" + ToText(result) + " "; },
         [=, this](const Var& fault) { told += method + "!" + ToText(Field(fault, "code")) + " "; }},
        arguments);
  }
  std::string Hears() {
    Runtime::Current().advance(1);
    return std::exchange(told, "");
  }
  Ref<RemoteConnection> connection = Make<RemoteConnection>();
  std::string told;
};

TEST(RemoteConnection, TheCallsOfATurnTravelTogetherAndInOrder) {
  AmfServer server([](const AmfMessage& call, AmfPacket& answer) {
    if (call.target == "Refuse")
      return answer.addAnswer(call.reply + "/onStatus", Make<Bag>(Bag{{"code", "no"}}));
    answer.addAnswer(call.reply + "/onResult", Item(call.value, 0));
  });
  Caller caller(server.server.url);
  caller.Call("A", {5});
  caller.Call("Refuse");
  // A call that cannot be written throws at once and leaves the queue as it was, so A, Refuse and
  // C still travel in one packet and in order.
  EXPECT_THROW(caller.Call("B", {Ref<Object>(caller.connection)}), std::invalid_argument);
  caller.Call("C", {"c"});
  EXPECT_EQ("", caller.told);
  EXPECT_EQ("A=5 Refuse!no C=c ", caller.Hears());
  EXPECT_EQ(1, server.packets);
  // Too large for 29 bits, the number comes back through a real and still has to show as a whole
  // number.
  caller.Call("D", {int64_t(1) << 40});
  EXPECT_EQ("D=1099511627776 ", caller.Hears());
}

TEST(RemoteConnection, AFailedExchangeIsHeardByTheConnectionAlone) {
  std::string how;
  AmfServer server([&](const AmfMessage& call, AmfPacket& answer) {
    // Only A stays without an answer here, yet B's result isn't told either: the incomplete packet
    // counts as one failure for both calls. With "twice", the second answer to a call is ignored.
    if (how == "missing" && call.target == "A") return;
    answer.addAnswer(call.reply + "/onResult", true);
    if (how == "twice") answer.addAnswer(call.reply + "/onResult", false);
  });
  RawServer odd([&](const std::string&) {
    return how == "garbage" ? RawServer::Ok("garbage")
           : how == "cut"   ? ""
                            : "HTTP/1.1 503 -\r\nContent-Length: 0\r\n\r\n";
  });
  const struct {
    const char *how, *want;
  } cases[] = {
      {"twice", "A=true B=true "},
      {"missing", "failed: a call without an answer "},
      {"garbage", "failed: unreadable answer "},
      {"503", "failed: status 503 "},
      {"cut", "failed: Server returned nothing (no headers, no data) "},
  };
  for (const auto& c : cases) {
    how = c.how;
    Caller caller(how == "twice" || how == "missing" ? server.server.url : odd.url);
    caller.Call("A");
    caller.Call("B");
    EXPECT_EQ(c.want, caller.Hears()) << c.how;
  }
}

TEST(RemoteConnection, AnErrorInOneAnswerLeavesTheOthers) {
  AmfServer server(
      [](const AmfMessage& call, AmfPacket& answer) { answer.addAnswer(call.reply + "/onResult", 1); });
  Caller caller(server.server.url);
  // The exception is caught and logged, so the next call in the same packet still gets its result.
  caller.connection->call("Bad", {[](const Var&) { throw std::runtime_error("bad listener"); }});
  caller.Call("Good");
  EXPECT_EQ("Good=1 ", caller.Hears());
  EXPECT_EQ("UncaughtError=bad listener", Log::Entries().at(0).Message);

  // The listener disposes of the connection in the middle of handling the answers. The answer to
  // AfterTheEnd is in the same packet but must no longer be delivered.
  caller.connection->call("Last",
                          {[&](const Var&) { std::exchange(caller.connection, nullptr)->dispose(); }});
  caller.Call("AfterTheEnd");
  EXPECT_EQ("", caller.Hears());
}

TEST(RemoteConnection, GivesUpWhenNothingComes) {
  const RawServer server([](const std::string&) { return RawServer::Ok("", "X-Delay: never\r\n"); });
  Caller caller(server.url);
  // Connecting again sets a limit of 10000 ms. Nothing is told at 9900, and the failure has come
  // by 10100.
  caller.connection->connect(server.url, 10000);
  caller.Call("Ping");
  Runtime::Current().advance(9900);
  EXPECT_EQ("", caller.told);
  Runtime::Current().advance(200);
  EXPECT_EQ("failed: no answer ", caller.told);
}
