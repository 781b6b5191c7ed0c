#include "anvil/Session.h"

#include "platform/data/Json.h"

namespace anvil {

using base::BitVector;
using platform::WriteJson;

// A session id, together with the player's, lets anyone act for the player.
static std::string Masked(int64_t sessionId) {
  const std::string digits = std::to_string(sessionId);
  return ".." + digits.substr(digits.size() > 2 ? digits.size() - 2 : 0);
}

void Session::Init(const Core::Options& o) {
  options = o;
  if (options.OfflineProvider) options.OfflineProvider->UseFor(options.PlayerId);
  fIsConnected = options.Client->IsConnected();
  fConnectivity =
      options.Client->OnConnectedChanged.add([this](bool isConnected) { HandleConnectivity(isConnected); });
  connector = Make<platform::RemoteConnection>();
  connector->connect(options.Url);
  fNetStatus = connector->onNetStatus.add([this] { options.Client->CheckConnectivity(); });
  options.RequiresLogin ? Login() : Start();
}

void Session::HandleConnectivity(bool isConnected) {
  if (fIsConnected == isConnected) return;
  fIsConnected = isConnected;
  Log::Info(std::string("[Anvil.Core] IsNetConnected=") + (isConnected ? "true" : "false"));
  if (isConnected) return;  // the way back leads through a login
  if (options.OfflineProvider) return GoOffline();
  queue.Pause();
  OnSessionDesync.dispatch();
}

void Session::SwitchUser(std::function<void()> callback) {
  options.PlayerId = options.Client->UserId();
  if (!isOffline) {
    if (callback) callback();
    return;
  }
  fOnLogin = std::move(callback);
  Login();
}

void Session::Login() {
  Log::Info("[Anvil] Login PlayerId=" + std::to_string(options.PlayerId));
  const auto onStatus = [this](const Var& fault) {
    fLoginNetStatus = {};
    Log::Fatal("[Anvil] HandleOnLoginStatus =>Failed to Login:" + WriteJson(fault));
  };
  fLoginNetStatus = connector->onNetStatus.add([this] {
    fLoginNetStatus = {};
    HandleNoNetwork();
  });
  Guard(Log::LEVEL_WARNING, "[Anvil] Failed to Call login, error=", [&] {
    connector->call(Core::ServiceName + "Login",
                    {[this](const Var& answer) { HandleLogin(answer); }, onStatus},
                    {options.ApplicationId, options.PlayerId});
  });
}

void Session::HandleLogin(const Var& answer) {
  Log::Info("[Anvil] LoginResponse");
  fLoginNetStatus = {};
  Guard(Log::LEVEL_WARNING, "[Anvil] Failed to Handle Login response, error=", [&] {
    BitVector::Reader in(std::get<Bytes>(answer));
    accountStatus = in.GetByte().value_or(0);
    sessionId = in.GetLong().value_or(0);
    options.Client->SetServerTime(in.GetDate().value_or(Date()));
    syncId = in.GetLong().value_or(0);
    options.OfflineProvider ? Compare() : Continue();
  });
  if (const std::function<void()> callback = std::exchange(fOnLogin, nullptr)) callback();
}

// The copy remembers the last session that agreed with it. When the server counts the next one now, nobody
// else has played meanwhile.
void Session::Compare() {
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  if (copy.UseFor(options.PlayerId) && isInit)
    return RequireRestart();  // another player's world is in memory

  const int64_t last = copy.LastOnlineSessionId();
  const bool isOnlyHere = last == sessionId - 1, isInSync = copy.InSync();
  Log::Info((isOnlyHere ? "[Anvil] SESSION MATCH Local=" : "SYNC REQUIRED Local=") + Masked(last) +
            " Online=" + Masked(sessionId) + (isInSync ? " InSYNC" : " OutOfSYNC"));

  // A world that began without network, or one that the server has lost.
  const bool isUnknownThere =
      accountStatus == EAccountStatus::NOT_EXISTS && copy.AccountStatus() == EAccountStatus::NORMAL;
  if (isUnknownThere) accountStatus = EAccountStatus::NORMAL;
  if (isUnknownThere || (isOnlyHere && !isInSync)) return Upload();

  const bool isNewCopy = copy.AccountStatus() == -1;
  if (isOnlyHere) {
    copy.SetLastOnlineSessionId(sessionId);
    copy.SetAccountStatus(accountStatus);
    Continue();
  } else if (isNewCopy || (isInSync && !isInit)) {
    TakeServerData();
  } else if (isInSync) {
    RequireRestart();  // the objects in memory are older than the server's
  } else {
    AskWhichHolds();
  }
}

void Session::RequireRestart() {
  options.OfflineProvider->Suspend();
  Log::Warn("The application has already been initialized and is not safe to resolve. Restart App");
  OnRestartRequired.dispatch(Core::RESTART_REQUIRED_REASON_DATA_MISMATCH);
}

void Session::AskWhichHolds() {
  Log::Info("Data Mismatch, BOTH server and local have changed data");
  if (isInit) return RequireRestart();
  options.OfflineProvider->Suspend();
  fWasConflict = true;
  OnDataMismatch.dispatch([this] { Upload(); }, [this] { TakeServerData(); });
}

void Session::TakeServerData() {
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  copy.Resume();
  copy.MarkAllOld();
  copy.SetInSync(true);
  copy.SetAccountStatus(accountStatus);
  copy.SetLastOnlineSessionId(sessionId);
  Continue();
}

void Session::HandleNoNetwork() {
  Log::Info("[Anvil] HandleOnLoginNetStatus =>No Network Connection available.");
  Log::Info(options.OfflineProvider ? "[Anvil] - Offline Available."
                                    : "[Anvil] - Offline NOT Available. Application HALTED");
  if (options.OfflineProvider) StartOffline();
}

// A world that has not arrived yet is waited for: play without it would begin with nothing and end in the
// server's place.
void Session::GoOffline() { isOffline = !options.OfflineProvider->Ids().empty(); }

void Session::StartOffline() {
  if (isInit) return GoOffline();
  isOffline = true;
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  sessionId = copy.LastOnlineSessionId();
  options.Client->SetServerTime(Date::Now());
  if (copy.Ids().empty()) InitPlayerOffline();
  accountStatus = copy.AccountStatus();
  Start();
}

void Session::InitPlayerOffline() {
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  copy.SetLastOnlineSessionId(0);  // what begins here follows nothing that the server has
  if (!options.PlayerInitData) return;
  const std::map<std::string, Bytes> values =
      AnvilPlayerInitData::ParseStoredData(copy.OfflinePlayerInitData);
  for (const auto& [name, spec] : options.PlayerInitData->Items()) {
    const auto value = values.find(name);
    copy.Set(spec.StorageId(), value == values.end() ? std::nullopt : std::optional(value->second), false);
  }
  copy.SetAccountStatus(EAccountStatus::NORMAL);
}

void Session::Continue() {
  isOffline = false;
  if (options.PlayerInitData && accountStatus == EAccountStatus::NOT_EXISTS) return InitPlayer();
  Start();
}

void Session::InitPlayer() {
  const auto onStatus = [](const Var& fault) { Log::Fatal("Failed to InitPlayer:" + WriteJson(fault)); };
  const auto onResult = [this](const Var& answer) {
    if (!Truthy(answer)) {
      Log::Fatal("[Anvil] Init player failed");
      return OnSessionDesync.dispatch();
    }
    accountStatus = EAccountStatus::NORMAL;
    if (options.OfflineProvider) options.OfflineProvider->SetAccountStatus(accountStatus);
    Log::Info("[Anvil] Player account initialized");
    Start();
  };
  Guard(Log::LEVEL_WARNING, "[Anvil] Failed to call InitPlayer, error=", [&] {
    connector->call(Core::ServiceName + "InitPlayer", {onResult, onStatus},
                    {options.ApplicationId, options.PlayerId, options.PlayerInitData->GetBytes()});
  });
}

void Session::Start() {
  if (std::exchange(isInit, true)) return;
  OnInit.dispatch();
  queue.Process();
}

// Values that the server has newer stay out, unless this device's whole world is to hold.
static Bytes BundleOf(const IAnvilStorageProvider& copy, bool withOld) {
  BitVector::Writer out;
  std::vector<std::string> ids = copy.Ids();
  if (!withOld) std::erase_if(ids, [&](const std::string& id) { return copy.IsOld(id); });
  out.AddInt(int(ids.size()));
  for (const std::string& id : ids) {
    const size_t type = std::string_view(" olh").find(id.substr(0, 1));
    if (type == std::string_view::npos) throw std::invalid_argument("Unknown anvil type");
    out.AddInt(int(type), 3);
    out.AddByte(LeadingInt(id.substr(1)));
    out.AddByteArray(copy.Get(id));
  }
  return out.GetBytes();
}

void Session::Upload() {
  Log::Info("[Anvil] BEGIN SyncTo");
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  isOffline = fIsUploading = true;
  queue.Pause();
  queue.FinishOffline();  // the server may have counted it, and what goes up now replaces all that it has
  const auto onStatus = [this](const Var& fault) {
    Log::Fatal("Failed to HandleOnSyncToStatus:" + WriteJson(fault));
    HandleUpload(false);
  };
  const auto onResult = [this](const Var& answer) {
    bool isAccepted = false;
    Guard(Log::LEVEL_WARNING, "Failed to read the answer to SyncTo, error=", [&] {
      isAccepted = BitVector::Reader(std::get<Bytes>(answer)).GetBool().value_or(false);
    });
    HandleUpload(isAccepted);
  };
  fLoginNetStatus = connector->onNetStatus.add([this] { HandleUpload(false); });
  const bool isSent = Guard(Log::LEVEL_WARNING, "[Anvil] Failed to call SyncTo, error=", [&] {
    connector->call(Core::ServiceName + "SyncTo", {onResult, onStatus},
                    {options.ApplicationId, options.PlayerId, BundleOf(copy, fWasConflict), Bytes()});
  });
  if (!isSent) HandleUpload(false);
}

// After a refusal play goes on against the copy, and the next login uploads again.
void Session::HandleUpload(bool isAccepted) {
  fLoginNetStatus = {};
  if (!std::exchange(fIsUploading, false)) return;  // given up already
  if (!isAccepted) Log::Fatal("Failed to Sync to the server.");
  IAnvilStorageProvider& copy = *options.OfflineProvider;
  copy.Resume();
  copy.SetInSync(isAccepted);
  copy.SetAccountStatus(accountStatus);
  copy.SetLastOnlineSessionId(sessionId);
  isOffline = !isAccepted;
  Start();
  queue.Resume();
}

}  // namespace anvil
