// All that was queued while the player acted, in one call. It goes again, unchanged, until an answer comes:
// the server knows a repeated group by its sync id and counts it once.
#pragma once

#include "anvil/AnvilCommand.h"

namespace anvil {

class AnvilCommandGroup : public Object {
 public:
  using Entries = std::vector<Ref<IAnvilExecutable>>;
  AnvilCommandGroup(Entries entries, int64_t syncId) : fEntries(std::move(entries)), fSyncId(syncId) {}

  // To the server, or against the offline copy.
  void DoExec();
  bool IsExecuting() const { return fIsExecuting; }
  void ReturnToQueue();  // an answer on its way counts no more
  int CommandCount() const;
  void dispose() override;

  Signal<AnvilCommandGroup&> OnComplete;

 private:
  void Send();
  void HandleResult(const Var& answer);
  void TakeResults(base::BitVector::Reader& in);
  void Complete();
  void EndFlight();
  // Client and server no longer agree on what has happened. Nothing more is sent until the game has
  // restarted.
  static void Desync(const std::string& why);
  Bytes GetBytes() const;

  Entries fEntries;
  int64_t fSyncId;
  bool fIsExecuting = false;
  uint32_t fTimeout = 0;
  Connection fNetStatus;
};

}  // namespace anvil
