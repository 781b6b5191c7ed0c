// One run of the game as far as the service goes, with static state of its own. Destroying it is like a power
// cut.
#pragma once

#include "anvil/AnvilLocalStorageProvider.h"
#include "beacon/AnvilClient.h"
#include "beacon/BeaconClient_Payments.h"
#include "core/Config.h"
#include "core/NetConnectivity.h"
#include "platform/Runtime.h"
#include "platform/data/Files.h"
#include "tests/support/ScriptedNetwork.h"

class ServicePlayer {
 public:
  // The settings of the client and of the server, which knows its clients by their secrets.
  static std::string Settings(const std::string& server = "") {
    return "<config><app target='live'><remoting>" + server + "/anvil</remoting><cdn>" + server +
           "/cdn/hm/</cdn></app>" + "<beacon target='live'><application_id>7</application_id><remoting>" +
           server + "/beacon</remoting>" +
           "<secret_001>secret-one</secret_001><secret_002>secret-two</secret_002>" +
           "<secret_003>secret-three</secret_003><secret_005>secret-five</secret_005>" +
           "<secret_006>secret-six</secret_006><secret_007>secret-seven</secret_007></beacon>" +
           "<fb target='live'><graph_url>" + server + "/net/graph/</graph_url></fb>" +
           "<vk target='live'><method_url>" + server + "/net/vk/method/</method_url></vk></config>";
  }
  static void SetUp(const std::string& content) {
    platform::Folder(content).write("hm/config.xml", util::Bytes(Settings()));
    platform::Folder(content).write("hm/newplayer.bin", FirstData());
  }
  static util::Bytes FirstData() {  // no gems yet
    base::BitVector::Writer file;
    file.AddInt(1);
    file.AddString("hm-initial-cash");
    file.AddString("i");
    file.AddInt(0);
    return file.GetBytes();
  }

  // `source` is the server when it runs in this process.
  ServicePlayer(const std::string& server, const std::string& uid,
                const util::Ref<platform::Source>& source = nullptr,
                int networkId = beacon::Network::FACEBOOK)
      : network(util::Make<ScriptedNetwork>(uid, networkId)) {
    util::Context::Use use(fContext);
    util::Machine::Current().debugLine = [](const std::string&) {};
    util::Log::SetIsDebugging(false);
    if (source) platform::Runtime::Current().addSource(source);
    util::Make<core::Config>(Settings(server), "live");
    beacon::Networks::Register(network->network,
                               [this](const beacon::Networks::OnReady& ready) { ready(network, network); });
    fStart = beacon::BeaconClient::OnInitialized().add([this] { ++starts; });
  }
  ServicePlayer(const ServicePlayer&) = delete;
  ~ServicePlayer() {
    util::Context::Use use(fContext);
    fStart = {};
    network = nullptr;
  }

  template <class F>
  auto Do(F step) {
    util::Context::Use use(fContext);
    return step();
  }
  void Wait(int64_t ms) {
    Do([&] { platform::Runtime::Current().advance(ms); });
  }
  void Start() {
    Do([&] {
      beacon::BeaconClient::Start({.GatewayUrl = core::Config::Instance()->GetString("beacon", "remoting"),
                                   .NetworkId = network->network});
    });
    Wait(100);
  }

  // The player's world, as the game begins with it. With a folder it is played on a device, also offline.
  void StartStore(const std::string& storage = "") {
    Do([&] {
      const auto first = util::Make<anvil::AnvilPlayerInitData>();
      first->AddObject("hm-initial-cash", 13, base::EDataType::INT);
      util::Ref<anvil::AnvilLocalStorageProvider> copy;
      if (!storage.empty()) {
        platform::Files::Current().open("", storage);
        copy = util::Make<anvil::AnvilLocalStorageProvider>();
        copy->OfflinePlayerInitData = FirstData();
      }
      anvil::Core::Init({.ApplicationId = 7,
                         .PlayerId = beacon::BeaconClient::USER_ID().value(),
                         .Url = core::Config::Instance()->ApplicationRemotingUrl(),
                         .Client = util::Make<beacon::AnvilClient>(),
                         .PlayerInitData = first,
                         .OfflineProvider = copy});
    });
    Wait(500);
  }

  util::Ref<ScriptedNetwork> network;
  int starts = 0;  // how often the game was told to begin

 private:
  util::Context fContext;
  util::Connection fStart;
};
