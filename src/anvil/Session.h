// The state behind Core: login, the first data of a new player, and what becomes of the offline copy.
#pragma once

#include "anvil/CommandQueue.h"
#include "anvil/Core.h"

namespace anvil {

class Session {
 public:
  void Init(const Core::Options& options);
  void SwitchUser(std::function<void()> callback);
  void Retry();
  void Desync();
  void Renew();

  bool Online() const { return fState != State::OFFLINE; }
  bool IsPlaying() const { return isInit && (fState == State::ONLINE || fState == State::OFFLINE); }

  Core::Options options;
  Ref<platform::RemoteConnection> connector;
  CommandQueue queue;
  int64_t sessionId = -1, syncId = 0;
  int accountStatus = EAccountStatus::NA;
  bool isInit = false;  // OnInit has been dispatched

  Signal<> OnInit, OnWaiting, OnSessionDesync;
  Signal<AbstractAnvilObject&, AnvilCommand&, AnvilResult&> OnError;
  Signal<const std::string&> OnRestartRequired;
  Signal<const Core::Resolver&, const Core::Resolver&> OnDataMismatch;

 private:
  enum class State {
    BEGINNING,  // nothing has been agreed yet
    ONLINE,     // groups go to the server
    OFFLINE,    // groups run against the copy, also while a login or an upload is on its way
    CHOOSING,   // the player is asked which game holds
    RENEWING,   // another login has ended the session; perhaps nobody has played in it
    LOST,       // until the restart
  };
  void Enter(State state);

  void Login();
  void HandleLogin(const Var& answer);
  void TellOfLogin();
  void HandleNoServer();
  void HandleConnectivity(bool isConnected);

  // What the server has against what is here.
  void Compare();
  void ComeBack();
  void AskForValues(bool hasPlayed);  // on this device, beside a last group that may have arrived
  void AskForValues(std::function<void(const AnvilLocalStorageProvider::Values& atServer)> onValues);
  void Agree();
  void NoteAgreement();
  void AskWhichHolds(const AnvilLocalStorageProvider::Values& atServer);
  void RequireRestart();
  void TakeServerData();
  void Upload();
  void LookAround();
  void HandleNoUpload();

  void Continue();  // the server's data holds
  void InitPlayer();
  void StartOffline();
  void InitPlayerOffline();
  void Start(State state);

  // Calls that belong together. One of the two comes, once, unless others are made meanwhile.
  struct Call {
    std::string method;
    Vars arguments;
  };
  void Ask(const std::vector<Call>& calls, std::function<void(const Vars& answers)> onAnswers,
           std::function<void()> onFailure);
  void EndAsking();
  bool IsAsking() const { return fPatience != 0; }

  State fState = State::BEGINNING;
  Connection fConnectivity, fNetStatus, fLoss;
  bool fIsConnected = false, fHasLeftQuietly = false;
  std::function<void()> fOnLogin;  // of SwitchUser
  int64_t fServerAhead = 0;        // ms, of the device's clock

  int fAsked = 0;  // the number of the last question
  Vars fAnswers;
  size_t fMissing = 0;
  uint32_t fPatience = 0, fNextTry = 0;
};

}  // namespace anvil
