// The state behind BeaconClient: how the session with the service begins, is lost and comes back.
//
// Without a connection at the start the game begins offline, as player 0, and gets its session when the
// connection comes. A session never ends by itself: after a loss it goes on as it was.
#pragma once

#include "beacon/BeaconClient.h"

namespace anvil {
class RemotingServer;
}

namespace beacon {

class ServiceSession {
 public:
  static ServiceSession& Current() { return Context::Of<ServiceSession>(); }

  void Start(const BeaconClient::Options& options);
  void Connect(const std::string& gatewayUrl);
  void Send(const std::string& method, const Vars& arguments, BeaconClient::Answer callback);
  void WhenOnline(std::function<void()> call) { WhenOnline(++fCalls, std::move(call)); }

  void Ask(const std::string& method, const Vars& arguments, BeaconClient::Answer callback);
  struct Call {
    std::string method;
    Vars arguments;
    int64_t longestPause;  // ms
    BeaconClient::Heard heard;
    int tries = 0;
    int64_t number = 0;  // in the order of making
  };
  void Insist(Call call);  // until it is answered by something that can be read

  Signal<const std::string&, double> InitEvent;
  Signal<const Ref<ISNConnector>&, const Ref<IPaymentGateway>&> OnSNInit;
  Signal<> OnInitialized;
  Signal<const SNUsers&> OnConnections;
  Signal<const std::string&, const std::function<void()>&> OnTrouble;
  Signal<const Ref<Share>&> OnSocialFeature;
  BeaconClient::PreInit onPreInit;

  int networkId = Network::FACEBOOK;
  Ref<anvil::RemotingServer> server;
  Ref<Application> application;
  Ref<Session> session;
  std::optional<int64_t> sessionId, userId;
  bool isInitialized = false, hasBeenOnline = false, hasSocialFeature = false;
  std::string initParam;

  Ref<ISNConnector> connector;
  Ref<IPaymentGateway> gateway;
  Ref<BeaconClient_Variables> variables;
  Ref<BeaconClient_Payments> payments;
  Ref<BeaconClient_Leaderboards> leaderboards;
  Ref<BeaconClient_Social> social;

 private:
  void Announce(const std::string& step, double progress);
  void InitCore();
  void ReadPage();
  void OfferCallbacks();
  void ReadGuid(const std::string& guid);
  void InitSN();

  void Request();
  void BeginOffline();
  void BeginWithout();
  void HandleAnswer(const Var& answer);
  void TryAgain();
  void WhenOnline(int64_t number, std::function<void()> call);
  void HandleConnectivity(bool isConnected);
  void Resume();
  void Complete();
  void SendWaiting();
  Vars Addressed(const std::string& method, const Vars& arguments) const;

  std::string fBeaconGuid;
  Connection fConnectivity;
  int64_t fCalls = 0;
  std::map<int64_t, std::function<void()>> fWaiting;  // by number
  std::optional<std::string> fReferrer = "", fVar1 = "", fVar2 = "";
  int fCityId = 0;
  int64_t fOnlineId = 0;  // of the session, also while it is interrupted
  bool fIsReady = false;  // the network has answered, and the player has chosen how to log in
  bool fIsRequesting = false;
  uint32_t fRetry = 0;
  int64_t fRetryDelay = 0;
};

}  // namespace beacon
