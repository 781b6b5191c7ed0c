#include <gtest/gtest.h>

#include <filesystem>

#include "platform/net/RemoteConnection.h"
#include "tests/support/ServerProcess.h"

using namespace util;
using platform::Runtime;

TEST(ServerProcess, LosesNothingWhenItIsKilled) {
  const std::string folder = testing::TempDir() + "process-test-" + std::to_string(getpid());
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  ServerProcess server(folder);
  const Ref<platform::RemoteConnection> connection = Make<platform::RemoteConnection>();
  connection->connect(server.Url("/anvil"));
  int answers = 0, failures = 0;
  connection->Keep(connection->onNetStatus.add([&] { ++failures; }));
  const auto login = [&] {
    connection->call("Anvil.Remoting.AnvilSrv.Login", {[&](const Var&) { ++answers; }}, {8, 1001});
    Runtime::Current().advance(1);
  };
  login();
  server.Do("{'do': 'object', 'app': 8, 'player': 1001, 'kind': 1, 'id': 12, 'types': 4, 'value': 5}");
  const double before = ToNumber(server.Do("{'do': 'clock'}"));
  server.Kill();
  login();
  Runtime::Current().advance(3600000);
  server.Start();
  login();
  EXPECT_EQ(2, answers);
  EXPECT_EQ(1, failures);
  EXPECT_EQ(3600002, ToNumber(server.Do("{'do': 'clock'}")) - before) << "time went on without it";
  EXPECT_EQ(Var(5), server.Do("{'do': 'object', 'app': 8, 'player': 1001, 'kind': 1, 'id': 12}"));
}
