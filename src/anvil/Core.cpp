#include "anvil/Core.h"

#include "anvil/Session.h"

namespace anvil {

static Session& S() { return Context::Of<Session>(); }

void Core::Init(const Options& options) { S().Init(options); }
bool Core::IsInit() { return S().isInit; }
void Core::SwitchUser(std::function<void()> callback) { S().SwitchUser(std::move(callback)); }
int Core::AccountStatus() { return S().accountStatus; }

Signal<>& Core::OnInit() { return S().OnInit; }
Signal<AbstractAnvilObject&, AnvilCommand&, const AnvilResult&>& Core::OnError() { return S().OnError; }
Signal<>& Core::OnSessionDesync() { return S().OnSessionDesync; }
Signal<const std::string&>& Core::OnRestartRequired() { return S().OnRestartRequired; }
Signal<const Core::Resolver&, const Core::Resolver&>& Core::OnDataMismatch() { return S().OnDataMismatch; }

void Core::EnqueueTransaction(const Ref<AnvilTransaction>& transaction) { S().queue.Add(transaction); }
void Core::LoadSoon(const Ref<AbstractAnvilObject>& object) { S().queue.LoadSoon(object); }
void Core::ProcessQueue() { S().queue.Process(); }
void Core::EnqueueCommand(const Ref<AnvilCommand>& command) {
  if (command->Command() != ECommands::GET && !command->Source()->IsInit()) {
    Log::Warn("Command when data no synced");
    command->Source()->Load();
  }
  S().queue.Add(command);
}

const Ref<platform::RemoteConnection>& Core::Connector() { return S().connector; }
const Ref<IAnvilClient>& Core::Client() { return S().options.Client; }
const Ref<IAnvilStorageProvider>& Core::OfflineStorageProvider() { return S().options.OfflineProvider; }
int Core::ApplicationId() { return S().options.ApplicationId; }
int64_t Core::PlayerId() { return S().options.PlayerId; }
int64_t Core::SessionId() { return S().sessionId; }
int64_t Core::SyncId() { return S().syncId; }
bool Core::Online() { return !S().isOffline; }

void Core::SetSyncId(int64_t id) {
  if (id != S().syncId + 1)
    Log::Warn("Received syncid does not match local, Local=" + std::to_string(S().syncId) +
              " Received=" + std::to_string(id));
  S().syncId = id;
}

}  // namespace anvil
