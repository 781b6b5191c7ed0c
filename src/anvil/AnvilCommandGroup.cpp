#include "anvil/AnvilCommandGroup.h"

#include "anvil/Core.h"
#include "platform/Runtime.h"
#include "platform/data/Json.h"

namespace anvil {

constexpr int64_t kPatience = 30000;  // ms
constexpr int ERROR_CODE_SESSION_VERIFICATION = 1, ERROR_CODE_SYNC_ID_VERIFICATION = 2;

int AnvilCommandGroup::CommandCount() const {
  int count = 0;
  for (const Ref<IAnvilExecutable>& entry : fEntries) count += entry->CommandCount();
  return count;
}

Bytes AnvilCommandGroup::GetBytes() const {
  base::BitVector::Writer out;
  out.AddBits(0b10000000, 8);  // the session is to be verified; the rest is kept free
  out.AddLong(fSyncId);
  out.AddLong(Core::SessionId());
  out.AddLong(Core::PlayerId());
  out.AddShort(int(fEntries.size()));
  for (const Ref<IAnvilExecutable>& entry : fEntries) entry->GetGroupBytesExt(out);
  return out.GetBytes();
}

void AnvilCommandGroup::DoExec() {
  if (fIsExecuting) return;
  fIsExecuting = true;
  if (Core::Online()) return Send();
  for (const Ref<IAnvilExecutable>& entry : Entries(fEntries))
    Guard(Log::LEVEL_ERROR,
          "[AnvilCommandGroup] Failed to execute offline, e=", [&] { entry->ExecOffline(); });
  Complete();
}

void AnvilCommandGroup::Send() {
  const Ref<platform::RemoteConnection>& connector = Core::Connector();
  fNetStatus = connector->onNetStatus.add(WhileAlive(this, [this](const Var& event) {
    Log::Err("HandleOnNetStatus=" + platform::WriteJson(event));
    Core::Client()->CheckConnectivity();
    ReturnToQueue();
  }));
  const auto onStatus = [](const Var& fault) {
    Log::Err("$HandleOnResponderStatus=" + platform::WriteJson(fault));
  };
  connector->call(Core::ServiceName + "ExecCG",
                  {WhileAlive(this, [this](const Var& answer) { HandleResult(answer); }), onStatus},
                  {Core::ApplicationId(), GetBytes()});
  fTimeout = platform::Runtime::Current().setTimeout(kPatience, WhileAlive(this, [this] {
                                                       Log::Err("HandleOnTimeout");
                                                       ReturnToQueue();
                                                     }));
}

void AnvilCommandGroup::EndFlight() {
  platform::Runtime::Current().clearTimeout(std::exchange(fTimeout, 0));
  fNetStatus = {};
  fIsExecuting = false;
}

void AnvilCommandGroup::ReturnToQueue() {
  if (!fIsExecuting) return;
  EndFlight();
  Core::ProcessQueue();
}

void AnvilCommandGroup::Desync(const std::string& why) {
  Log::Fatal(why);
  Guard(Log::LEVEL_WARNING,
        "Failed to report, e=", [&] { Core::SendMessage("[AnvilCommandGroup] Server Error", why); });
  Core::OnSessionDesync().dispatch();
}

void AnvilCommandGroup::HandleResult(const Var& answer) {
  // An answer to a group that has returned to the queue may be a late copy; the group goes again and gets
  // the same answer.
  if (!fIsExecuting) return;
  platform::Runtime::Current().clearTimeout(std::exchange(fTimeout, 0));
  fNetStatus = {};
  const Bytes* bytes = std::get_if<Bytes>(&answer);
  if (!bytes) return Desync("AnvilCommandGroup server returned null, unexpected error, check server log");
  try {
    base::BitVector::Reader in(*bytes);
    const int64_t syncId = in.GetLong().value_or(0);
    const bool success = in.GetBits(1);
    const int code = success ? 0 : in.GetInt(8).value_or(0);
    const int count = success ? in.GetShort().value_or(0) : 0;
    if (code == ERROR_CODE_SESSION_VERIFICATION || code == ERROR_CODE_SYNC_ID_VERIFICATION) {
      Log::Err("AnvilCommandGroup returned ErrorCode=" + std::to_string(code));
      return Core::OnSessionDesync().dispatch();
    }
    if (!success) return Desync("AnvilCommandGroup returned UNKNOWN ErrorCode=" + std::to_string(code));
    if (count != CommandCount())
      return Desync("ResultCount=" + std::to_string(count) +
                    " and CommandCount=" + std::to_string(CommandCount()) + " do not match");
    Core::SetSyncId(syncId);
    TakeResults(in);
  } catch (const std::exception& e) {
    return Desync(std::string("Failed to HandleResult in AnvilCommandGroup, e=") + e.what());
  }
  Complete();
}

void AnvilCommandGroup::TakeResults(base::BitVector::Reader& in) {
  bool success = true;
  for (const Ref<IAnvilExecutable>& entry : Entries(fEntries)) success = entry->TakeResults(in) && success;
  if (!success) Log::Err("[AnvilCommandGroup] FAIL");
}

void AnvilCommandGroup::Complete() {
  EndFlight();
  OnComplete.dispatch(*this);
}

void AnvilCommandGroup::dispose() {
  EndFlight();
  Object::dispose();
  for (const Ref<IAnvilExecutable>& entry : std::exchange(fEntries, {})) entry->dispose();
}

}  // namespace anvil
