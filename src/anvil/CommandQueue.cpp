#include "anvil/CommandQueue.h"

#include "anvil/Core.h"
#include "platform/Runtime.h"

namespace anvil {

constexpr int64_t kGrace = 25;  // ms: the changes of one action, and what follows from them, travel together

void CommandQueue::Add(const Ref<IAnvilExecutable>& entry) {
  fWaiting.push_back(entry);
  Process();
}

void CommandQueue::LoadSoon(const Ref<AbstractAnvilObject>& object) {
  fWanted.push_back(object);
  Process();
}

void CommandQueue::Process() {
  platform::Runtime& runtime = platform::Runtime::Current();
  runtime.clearTimeout(fTimeout);
  fTimeout = runtime.setTimeout(kGrace, [this] { Send(); });
}

void CommandQueue::Send() {
  if (!Core::IsInit() || !fIsRunning) return;
  if (fCurrent) return fCurrent->DoExec();  // again, when it has come back
  for (const Ref<AbstractAnvilObject>& object : std::exchange(fWanted, {}))
    if (!object->IsAskedFor()) object->Load();
  if (fWaiting.empty()) return;
  fCurrent = Make<AnvilCommandGroup>(std::exchange(fWaiting, {}), Core::SyncId());
  fCompletion = fCurrent->OnComplete.add([this](AnvilCommandGroup& group) { Finish(group); });
  fCurrent->DoExec();
}

void CommandQueue::Finish(AnvilCommandGroup& group) {
  const Ref<AnvilCommandGroup> done = RefTo(&group);
  fCurrent = nullptr;
  done->dispose();
  Process();
}

void CommandQueue::Pause() {
  fIsRunning = false;
  if (fCurrent) fCurrent->ReturnToQueue();
}

void CommandQueue::Resume() {
  fIsRunning = true;
  Process();
}

void CommandQueue::FinishOffline() {
  const Ref<AnvilCommandGroup> current = fCurrent;
  if (current && !current->IsExecuting()) current->DoExec();
}

}  // namespace anvil
