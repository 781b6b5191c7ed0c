#include "anvil/AnvilTransaction.h"

#include "anvil/Core.h"

namespace anvil {

void AnvilTransaction::Add(const Ref<AnvilCommand>& command) {
  fIsExecuted ? Core::EnqueueCommand(command) : fCommands.push_back(command);
}

void AnvilTransaction::Exec(Callback callback, Callback internal) {
  fIsExecuted = true;
  fCallback = std::move(callback);
  fInternalCallback = std::move(internal);
  Core::EnqueueTransaction(RefTo(this));
}

void AnvilTransaction::GetGroupBytesExt(Writer& out) const {
  out.AddInt(2, 3);
  out.AddInt(int(fCommands.size()));
  for (const Ref<AnvilCommand>& command : fCommands) command->GetGroupBytesExt(out);
}

template <class Step>
bool AnvilTransaction::Run(Step step) {
  const Ref<AnvilTransaction> self = RefTo(this);
  bool success = true;
  for (const Ref<AnvilCommand>& command : std::vector(fCommands)) success = step(*command) && success;
  for (const Callback& callback : {fInternalCallback, fCallback})
    if (callback)
      Guard(Log::LEVEL_ERROR, "Failed to call back for AnvilTransaction, e=", [&] { callback(success); });
  return success;
}

bool AnvilTransaction::TakeResults(const AnvilResult*& next) {
  return Run([&](AnvilCommand& command) { return command.TakeResults(next); });
}

bool AnvilTransaction::ExecOffline() {
  return Run([](AnvilCommand& command) { return command.ExecOffline(); });
}

void AnvilTransaction::DoDispose() {
  for (const Ref<AnvilCommand>& command : std::exchange(fCommands, {})) command->dispose();
  fCallback = fInternalCallback = nullptr;
}

}  // namespace anvil
