// Several commands that travel together and report one outcome.
//
//   const Ref<AnvilTransaction> buy = AnvilTransaction::New();
//   coins->Add(-price, {.transaction = buy});
//   pets->AddOrUpdate({}, pet, {.transaction = buy});
//   buy->Exec([](bool success) { … });
//
// All that a part of the game needs at its start is asked for in one:
//
//   fCoins = start->Load(AnvilInt::GetInstance(12));
//   fPets = start->Load(Make<SyncedAnvilHash<Pet>>(15));
#pragma once

#include "anvil/AnvilCommand.h"

namespace anvil {

class AnvilTransaction : public IAnvilExecutable {
 public:
  using Callback = std::function<void(bool success)>;  // true when every command succeeded

  static Ref<AnvilTransaction> New() { return Make<AnvilTransaction>(); }

  const std::string& Id() const;               // no other has it
  void Add(const Ref<AnvilCommand>& command);  // one that comes after Exec() goes by itself
  template <class T>
  Ref<T> Load(Ref<T> object) {
    object->Load(RefTo(this));
    return object;
  }
  // Queues it. `internal` is called first.
  void Exec(Callback callback = nullptr, Callback internal = nullptr);

  void GetGroupBytesExt(Writer& out) const override;
  std::vector<Ref<AnvilCommand>> Commands() override { return fCommands; }
  bool TakeResults(AnvilResult*& next) override;
  bool ExecOffline() override;

  // The same as a record of its own, and the answer to it.
  Bytes GetBytes() const;
  void HandleAnswer(const Bytes& answer);
  int ErrorCode() const { return fErrorCode; }  // of a refused one

 protected:
  void DoDispose() override;

 private:
  template <class Step>
  bool Run(Step step, bool success = true);

  mutable std::string fId;  // made when it is first asked for
  std::vector<Ref<AnvilCommand>> fCommands;
  Callback fCallback, fInternalCallback;
  bool fIsExecuted = false, fIsComplete = false, fVerifiesSession = true;
  int fErrorCode = 0;
};

}  // namespace anvil
