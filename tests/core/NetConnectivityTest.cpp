/*
 * Checks the pings against a local server, on a clock that the tests advance themselves. The
 * fixture makes the server a source of the runtime and names its address in the configuration
 * before a test calls Check. Answers then come in while the runtime advances, and they change the
 * status, the lag and the server's time.
 */
#include "core/NetConnectivity.h"

#include <gtest/gtest.h>

#include "core/Config.h"
#include "platform/Runtime.h"
#include "tests/support/LocalServer.h"

using namespace core;
using platform::Runtime;

struct ConnectivityTest : testing::Test {
  // The server is a member with its own initializer, so it exists before this body asks for its
  // address.
  ConnectivityTest() {
    Runtime::Current().addSource(server);
    Make<Config>("<config><app target='dev'><remoting>" + server->Url("/anvil") +
                 "</remoting></app></config>");
  }
  size_t Pings() { return std::get<Ref<Vars>>(server->Do("{'do': 'journal'}"))->size(); }
  Ref<LocalServer> server = Make<LocalServer>();
};

TEST_F(ConnectivityTest, AsksInASteadyRhythmAndTakesTheServersTime) {
  // Far from the device's own time, so the clocks can agree below only if the server's time was
  // taken.
  server->Do("{'do': 'clock', 'set': 1704067200000}");  // long ago
  std::string heard;
  NetConnectivity::Check([&](const std::string& status) { heard = status; });
  EXPECT_EQ(NetConnectivity::NA, NetConnectivity::Status());
  EXPECT_EQ(-1, NetConnectivity::Lag());
  Runtime::Current().advance(1000);
  EXPECT_EQ(NetConnectivity::CONNECTED, heard);
  EXPECT_LE(0, NetConnectivity::Lag());
  Runtime::Current().advance(29100);
  EXPECT_NEAR(std::get<Date>(server->Do("{'do': 'clock'}")).ms, Config::ServerTime().ms, 200);
  // Counted over 1000 + 29100 = 30100 ms, so a change to either wait may change the number.
  EXPECT_EQ(3u, Pings());
}

TEST_F(ConnectivityTest, FindsTheServerAgain) {
  std::string heard;
  const Connection listener =
      NetConnectivity::OnChanged().add([&](const std::string& now, const std::string&) {
        // Noted before the throw, so the text shows that later changes still reach a listener that
        // has thrown.
        heard += now + " ";
        throw std::logic_error("a listener's own trouble");
      });
  NetConnectivity::Check();
  Runtime::Current().advance(100);
  server->Do("{'do': 'offline', 'on': true}");
  Runtime::Current().advance(60000);
  server->Do("{'do': 'offline', 'on': false}");
  Runtime::Current().advance(4000);
  EXPECT_EQ("connected disconnected connected ", heard);
  // The server stays reachable here but leaves two pings unanswered. The wait must be long enough
  // to give up on them and to be answered again.
  server->Do("{'do': 'fail', 'method': 'Ping', 'how': 'withhold', 'times': 2}");
  Runtime::Current().advance(90000);
  EXPECT_EQ("connected disconnected connected disconnected connected ", heard) << "silence counts as a loss";
}

TEST_F(ConnectivityTest, AnAnswerFromBeforeASleepSetsNoClockBack) {
  Runtime& runtime = Runtime::Current();
  NetConnectivity::Check();
  runtime.advance(100);
  const int64_t evening = Config::ServerTime().ms, night = 8 * 60 * 60 * 1000;
  bool isAnswered = false;
  NetConnectivity::Check([&](const std::string&) { isAnswered = true; });
  // Polling alone takes the answer in without handling it, so it is still pending when the night
  // passes.
  for (int i = 0; i < 100; ++i) runtime.pollSources(1);  // it has come, and waits for the next turn
  runtime.turn(runtime.counterMs() + night, 0);
  EXPECT_TRUE(isAnswered);
  // Were the answer's time taken as the time of the turn that handles it, the clock would be eight
  // hours behind.
  EXPECT_NEAR(evening + night, Config::ServerTime().ms, 1000);
}
