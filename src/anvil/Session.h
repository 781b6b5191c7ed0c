// The state behind Core: login, the first data of a new player, and what becomes of the offline copy.
#pragma once

#include "anvil/CommandQueue.h"
#include "anvil/Core.h"

namespace anvil {

class Session {
 public:
  void Init(const Core::Options& options);
  void SwitchUser(std::function<void()> callback);

  Core::Options options;
  Ref<platform::RemoteConnection> connector;
  CommandQueue queue;
  int64_t sessionId = -1, syncId = 0;
  int accountStatus = EAccountStatus::NA;
  bool isInit = false;     // the queue may send
  bool isOffline = false;  // groups run against the copy

  Signal<> OnInit, OnSessionDesync;
  Signal<AbstractAnvilObject&, AnvilCommand&, const AnvilResult&> OnError;
  Signal<const std::string&> OnRestartRequired;
  Signal<const Core::Resolver&, const Core::Resolver&> OnDataMismatch;

 private:
  void Login();
  void HandleLogin(const Var& answer);
  void Compare();  // the server's answer with the offline copy
  void HandleNoNetwork();
  void GoOffline();
  void StartOffline();
  void InitPlayerOffline();

  void Continue();  // the server's data holds
  void InitPlayer();
  void Start();

  void AskWhichHolds();
  void RequireRestart();
  void TakeServerData();
  void Upload();
  void HandleUpload(bool isAccepted);
  void HandleConnectivity(bool isConnected);

  Connection fConnectivity, fNetStatus, fLoginNetStatus;
  bool fIsConnected = false;
  std::function<void()> fOnLogin;  // of SwitchUser
  bool fIsUploading = false, fWasConflict = false;
};

}  // namespace anvil
