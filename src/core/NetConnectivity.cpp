#include "core/NetConnectivity.h"

#include <numeric>

#include "anvil/RemotingServer.h"
#include "base/record/BitVector.h"
#include "core/Await.h"
#include "core/Config.h"
#include "platform/Runtime.h"

namespace core {

using anvil::RemotingCall;
using anvil::RemotingServer;
using platform::Runtime;

constexpr int64_t kConnectedDelay = 15000, kDisconnectedDelay = 2000;  // ms
constexpr size_t kLagSamples = 10;

struct Monitor {
  std::string status = NetConnectivity::NA;
  Signal<const std::string&, const std::string&> onChanged;
  Ref<RemotingServer> server;
  std::deque<int64_t> samples;
  uint32_t nextPing = 0;
  bool hasBegun = false, isTried = false;
  std::vector<std::function<void()>> waiting;  // for the end of the first try
};
static Monitor& S() { return Context::Of<Monitor>(); }

const std::string& NetConnectivity::Status() { return S().status; }
Signal<const std::string&, const std::string&>& NetConnectivity::OnChanged() { return S().onChanged; }

void NetConnectivity::SetStatus(const std::string& status) {
  if (status == S().status) return;
  const std::string former = std::exchange(S().status, status);
  Guard(Log::LEVEL_FATAL,
        "NetConnectivity.OnChanged produced error=", [&] { OnChanged().dispatch(status, former); });
}

static void TakeTime(const Var& answer) {
  const Bytes* bytes = std::get_if<Bytes>(&answer);
  if (!bytes) return;
  Guard(Log::LEVEL_WARNING, "NetConnectivity failed to read the server's time, e=", [&] {
    if (const std::optional<Date> now = base::BitVector::Reader(*bytes).GetDate())
      Config::SetServerTime(*now);
  });
}

void NetConnectivity::Begin(std::function<void()> whenTried) {
  if (whenTried && S().isTried) return whenTried();
  if (whenTried) S().waiting.push_back(std::move(whenTried));
  if (std::exchange(S().hasBegun, true)) return;
  const auto tried = [] {
    S().isTried = true;
    for (const auto& callback : std::exchange(S().waiting, {})) callback();
  };
  Check(Await(tried, [tried](const std::string&) { tried(); }));
}

void NetConnectivity::Check(std::function<void(const std::string&)> callback) {
  if (!S().server) {
    S().server = Make<RemotingServer>(Config::Instance()->ApplicationRemotingUrl(),
                                      "Anvil.Remoting.AnvilSrv.", 1, 1000);
    S().server->connect(Config::Instance()->ApplicationRemotingUrl(), kPatience);
    S().server->Verbose = false;  // the status says it all
  }
  Runtime::Current().clearTimeout(S().nextPing);
  RemotingCall::Exec(
      S().server, "Ping", {},
      [callback = std::move(callback)](bool success, const Var& answer, const RemotingCall& call) {
        if (success) {
          S().samples.push_back(call.ResponseTime());
          if (S().samples.size() > kLagSamples) S().samples.pop_front();
        }
        SetStatus(success ? CONNECTED : DISCONNECTED);
        Runtime::Current().clearTimeout(S().nextPing);
        S().nextPing =
            Runtime::Current().setTimeout(success ? kConnectedDelay : kDisconnectedDelay, [] { Check(); });
        // A late answer tells an old time: the machine may have slept meanwhile.
        if (success && call.ResponseTime() <= kPatience) TakeTime(answer);
        if (callback) callback(Status());
      });
}

int NetConnectivity::Lag() {
  const std::deque<int64_t>& samples = S().samples;
  if (samples.empty()) return -1;
  return int(std::accumulate(samples.begin(), samples.end(), int64_t(0)) / int64_t(samples.size()));
}

}  // namespace core
