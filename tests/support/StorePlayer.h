// One run of the client on one device, as far as the object store goes: with its own static state, its own
// device storage and a monitor that asks the server whether it is there. Destroying it is like a power cut.
#pragma once

#include <unistd.h>

#include <filesystem>

#include "anvil/AnvilHash.h"
#include "anvil/AnvilList.h"
#include "anvil/AnvilLocalStorageProvider.h"
#include "anvil/AnvilObject.h"
#include "anvil/AnvilTimer.h"
#include "anvil/Core.h"
#include "platform/Runtime.h"
#include "platform/data/Files.h"

class StoreClient : public anvil::IAnvilClient {
 public:
  StoreClient(std::string url, int64_t userId) : userId(userId), fUrl(std::move(url)) {}

  void Construct() override {
    fPings->connect(fUrl, 10000);
    fLoss = fPings->onNetStatus.add([this] { Hear(false); });
    Ping();
  }
  bool IsConnected() const override { return fIsConnected; }
  void CheckConnectivity() override { Ping(); }
  void SetServerTime(util::Date now) override {
    fServerTime = now;
    fSetAt = platform::Runtime::Current().counterMs();
    anvil::AnvilTimer::OverrideDatetime(now);
  }
  int64_t UserId() const override { return userId; }
  util::Date ServerTime() const {
    return {fServerTime.ms + platform::Runtime::Current().counterMs() - fSetAt};
  }

  int64_t userId;
  int returns = 0;  // that the store has told of

 private:
  void Ping() {
    platform::Runtime& runtime = platform::Runtime::Current();
    runtime.clearTimeout(fTimer);
    fTimer = runtime.setTimeout(fIsConnected ? 15000 : 2000, util::WhileAlive(this, [this] { Ping(); }));
    fPings->call("Anvil.Remoting.AnvilSrv.Ping", {util::WhileAlive(this, [this](const util::Var& answer) {
                   SetServerTime(base::BitVector::Reader(std::get<util::Bytes>(answer)).GetDate().value());
                   Hear(true);
                 })});
  }
  void Hear(bool isConnected) {
    if (std::exchange(fIsConnected, isConnected) == isConnected) return;
    OnConnectedChanged.dispatch(isConnected);
    // The service client does so when it is back, and then sends what has waited.
    if (isConnected) anvil::Core::SwitchUser(util::WhileAlive(this, [this] { ++returns; }));
  }

  std::string fUrl;
  util::Ref<platform::RemoteConnection> fPings = util::Make<platform::RemoteConnection>();
  util::Connection fLoss;
  util::Date fServerTime;
  int64_t fSetAt = 0;
  uint32_t fTimer = 0;
  bool fIsConnected = true;
};

class StorePlayer {
 public:
  struct Options {
    std::string url;
    int64_t player = 1001;
    std::string storage;                 // of the device; "" plays in a page, without an offline copy
    util::Ref<platform::Source> server;  // when it runs in this process
    util::Ref<anvil::AnvilPlayerInitData> first = First();  // what a new player begins with …
    util::Bytes firstValues = FirstData();                  // … and how much
    std::function<void(const anvil::Core::Options&)> begin = anvil::Core::Init;
  };
  explicit StorePlayer(const Options& options) {
    util::Context::Use use(fContext);
    util::Machine::Current().debugLine = [](const std::string&) {};
    util::Log::SetIsDebugging(false);
    if (options.server) platform::Runtime::Current().addSource(options.server);
    client = util::Make<StoreClient>(options.url, options.player);
    util::Ref<anvil::AnvilLocalStorageProvider> copy;
    if (!options.storage.empty()) {
      platform::Files::Current().open("", options.storage);
      copy = util::Make<anvil::AnvilLocalStorageProvider>();
      copy->OfflinePlayerInitData = options.firstValues;
    }
    using anvil::Core;
    events.push_back(Core::OnSessionDesync().add([this] { news += "desync "; }));
    events.push_back(Core::OnRestartRequired().add([this](const std::string& why) { news += why + " "; }));
    events.push_back(
        Core::OnDataMismatch().add([this](const Core::Resolver& local, const Core::Resolver& server) {
          news += "conflict ";
          withLocal = local;
          withServer = server;
        }));
    options.begin({.ApplicationId = 8,
                   .PlayerId = options.player,
                   .Url = options.url,
                   .Client = client,
                   .PlayerInitData = options.first,
                   .OfflineProvider = copy});
  }
  StorePlayer(const StorePlayer&) = delete;
  ~StorePlayer() {
    util::Context::Use use(fContext);
    events.clear();
    client = nullptr;
  }

  static util::Ref<anvil::AnvilPlayerInitData> First() {
    util::Ref<anvil::AnvilPlayerInitData> first = util::Make<anvil::AnvilPlayerInitData>();
    first->AddObject("hm-initial-coins", 12, base::EDataType::INT);
    first->AddHash("hm-init-world-objects", 11);
    first->AddGiven(15, 1);
    return first;
  }
  // What the server and the device give a new player: 500 coins and one thing in the world.
  static util::Bytes FirstData() {
    base::BitVector::Writer file, world;
    world.AddHash(std::map<int32_t, util::Bytes>{{1, util::Bytes("rock")}});
    file.AddInt(2);
    file.AddString("hm-initial-coins");
    file.AddString("i");
    file.AddInt(500);
    file.AddString("hm-init-world-objects");
    file.AddString("b");
    file.AddByteArray(world.GetBytes());
    return file.GetBytes();
  }

  util::Context& context() { return fContext; }

  // A fresh folder with what a server needs for it; in memory if there is such a place, since devices wait
  // for their disk at every change.
  static std::string FreshFolder() {
    const std::string memory = "/dev/shm";
    const std::string folder =
        (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path().string()) +
        "/store-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    platform::Folder(folder).write("content/hm/newplayer.bin", FirstData());
    return folder;
  }

  // Everything that touches the player's state.
  template <class F>
  auto Do(F step) {
    util::Context::Use use(fContext);
    return step();
  }
  void Wait(int64_t ms) {
    Do([&] { platform::Runtime::Current().advance(ms); });
  }
  int Coins() {
    return Do([] { return anvil::AnvilInt::GetInstance(12)->Value(); });
  }
  void Earn(int coins) {
    Do([&] { anvil::AnvilInt::GetInstance(12)->Add(coins, {.commit = true}); });
  }

  util::Ref<StoreClient> client;
  std::string news;  // what Core has announced
  anvil::Core::Resolver withLocal, withServer;

 private:
  util::Context fContext;
  std::vector<util::Connection> events;
};
