#include "anvil/AnvilCommand.h"

#include "anvil/AbstractAnvilObject.h"
#include "anvil/Core.h"

namespace anvil {

void AnvilCommand::GetGroupBytesExt(Writer& out) const {
  const AbstractAnvilObject& source = *fSource;
  out.AddInt(1, 3);
  out.AddBits(source.IsServerObject(), 1);
  out.AddByte(source.ObjectTypeId());
  out.AddByte(fCommand);
  out.AddByte(source.ObjectId());
  out.AddByte(source.DataType());
  out.AddByteArray(fData);
  if (source.ObjectTypeId() != EAnvilType::HASH) return out.AddInt(fIndex);
  out.AddByteArray(fHashIndex);
  out.AddByte(source.DataType2());
}

// Whoever fails to listen keeps nobody else from hearing.
static void Tell(const char* failure, const std::function<void()>& step) {
  Guard(Log::LEVEL_WARNING, failure, step, "anvil.AnvilCommand");
}

bool AnvilCommand::TakeResults(const AnvilResult*& next) {
  const AnvilResult& result = *next++;
  if (!result.Success) Log::Err("AnvilResult failed");
  Guard(Log::LEVEL_ERROR,
        "[AnvilCommandGroup] Failed to process AnvilCommand result, e=", [&] { ProcessResult(result); });
  return result.Success;
}

bool AnvilCommand::ExecOffline() {
  if (fSource->IsServerObject()) {
    Log::Warn("Processing of Server Commands in Offline is NOT supported. No Action Required");
    return false;
  }
  AnvilResult result;
  result.Success = true;
  if (fCommand == ECommands::GET)
    result.Data = fSource->IsInit() ? fSource->DoGetRaw()  // a change before it may not be in the copy yet
                                    : Core::OfflineStorageProvider()->Get(fSource->StorageId());
  ProcessResult(result);
  return true;
}

void AnvilCommand::ProcessResult(const AnvilResult& result) {
  const Ref<AnvilCommand> self = RefTo(this);
  const Ref<AbstractAnvilObject> source = fSource;
  Success = result.Success;
  if (!Success) {
    Refuse(result);
    if (result.ErrorCode == AnvilResult::ERR_SESSION_DESYNC) return;
  }
  Apply(result);
  Tell("Failed to dispatch OnSync for AnvilCommand, e=", [&] { source->DispatchSync(*this); });
  if (ClientCallback)
    Tell("Failed to call Client Callback for AnvilCommand, error=", [&] { ClientCallback(*this); });
}

void AnvilCommand::Refuse(const AnvilResult& result) {
  Tell("Failed to dispatch OnFailed for AnvilCommand, e=",
       [&] { fSource->OnFailed.dispatch(*fSource, *this, result); });
  Tell("Failed to dispatch OnError for AnvilCommand, e=",
       [&] { Core::OnError().dispatch(*fSource, *this, result); });
  if (result.ErrorCode == AnvilResult::ERR_SESSION_DESYNC)
    Tell("Dispatching of Core.OnSessionSync failed, e=", [] { Core::Desync(); });
}

void AnvilCommand::Apply(const AnvilResult& result) {
  const bool isPlain = fCommand != ECommands::GET && fCommand != ECommands::SET;
  if (isPlain && !fHashIndex && result.Index > 0) InsertIndex = result.Index;
  if (Success && fCommand == ECommands::SET)
    fSource->DoSet(fData, *this);
  else if (Success && isPlain && !result.ForceSet)
    fSource->DoExec(*this);
  else
    fSource->DoSet(result.Data, *this);
}

void AnvilCommand::DoDispose() {
  ClientCallback = nullptr;
  fSource = nullptr;
}

}  // namespace anvil
