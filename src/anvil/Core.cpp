#include "anvil/Core.h"

#include "anvil/Session.h"

namespace anvil {

static Session& S() { return Context::Of<Session>(); }

void Core::Init(const Options& options) { S().Init(options); }
bool Core::IsInit() { return S().isInit; }
void Core::SwitchUser(std::function<void()> callback) { S().SwitchUser(std::move(callback)); }
int Core::AccountStatus() { return S().accountStatus; }
void Core::OverrideAccountStatus(int status) { S().accountStatus = status; }

Signal<>& Core::OnInit() { return S().OnInit; }
Signal<>& Core::OnWaiting() { return S().OnWaiting; }
void Core::Retry() { S().Retry(); }
Signal<AbstractAnvilObject&, AnvilCommand&, AnvilResult&>& Core::OnError() { return S().OnError; }
Signal<>& Core::OnSessionDesync() { return S().OnSessionDesync; }
Signal<const std::string&>& Core::OnRestartRequired() { return S().OnRestartRequired; }
Signal<const Core::Resolver&, const Core::Resolver&>& Core::OnDataMismatch() { return S().OnDataMismatch; }

void Core::LoadSoon(const Ref<AbstractAnvilObject>& object) { S().queue.LoadSoon(object); }
void Core::ProcessQueue() { S().queue.Process(); }
void Core::ProcessQueue(int64_t ms) { S().queue.Process(ms); }

// An object that hasn't been read yet is read before its first change.
static void Enqueue(const Ref<IAnvilExecutable>& entry) {
  for (const Ref<AnvilCommand>& command : entry->Commands()) {
    const Ref<AbstractAnvilObject>& source = command->Source();
    if (command->Command() == ECommands::GET || source->IsInit() || source->IsAskedFor()) continue;
    Log::Warn("Command when data no synced");
    source->Load();
  }
  S().queue.Add(entry);
}
void Core::EnqueueCommand(const Ref<AnvilCommand>& command) { Enqueue(command); }
void Core::EnqueuePriority(const Ref<AnvilCommand>& command) { S().queue.AddFirst(command); }
void Core::EnqueueTransaction(const Ref<AnvilTransaction>& transaction) { Enqueue(transaction); }

const Ref<platform::RemoteConnection>& Core::Connector() { return S().connector; }
const Ref<IAnvilClient>& Core::Client() { return S().options.Client; }
const Ref<AnvilLocalStorageProvider>& Core::OfflineStorageProvider() { return S().options.OfflineProvider; }
int Core::ApplicationId() { return S().options.ApplicationId; }
int64_t Core::PlayerId() { return S().options.PlayerId; }
int64_t Core::SessionId() { return S().sessionId; }
int64_t Core::SyncId() { return S().syncId; }
bool Core::Online() { return S().Online(); }
bool Core::IsPlaying() { return S().IsPlaying(); }
void Core::Desync() { S().Desync(); }
void Core::RenewSession() { S().Renew(); }

void Core::SetSyncId(int64_t id) {
  if (id != S().syncId + 1)
    Log::Warn("Received syncid does not match local, Local=" + std::to_string(S().syncId) +
              " Received=" + std::to_string(id));
  S().syncId = id;
}

}  // namespace anvil
