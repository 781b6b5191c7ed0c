// One record kept whole in one stored byte array:
//
//   struct PetMarket : SyncedBinaryObject<PetMarket> { … Fields … void Reset() … };
//
// It follows the server's word; Save() sends it as it stands.
#pragma once

#include "anvil/AnvilObject.h"
#include "base/Record.h"
#include "platform/Runtime.h"

namespace anvil {

template <class Self>
class SyncedBinaryObject : public base::Record<Self> {
 public:
  explicit SyncedBinaryObject(int anvilObjectId, int64_t delay = 0,
                              Ref<AnvilTransaction> transaction = nullptr)
      : fStorage(AnvilByteArray::GetInstance(anvilObjectId, false, EInitPolicy::NEVER)),
        fTransaction(std::move(transaction)),
        fDelay(delay) {}
  void Construct() override {
    this->Keep(fStorage->OnSync.add(WhileAlive(this, [this] { HandleSync(); })));
    fStorage->DoSync({.transaction = std::exchange(fTransaction, nullptr)});
  }

  bool IsInit() const { return fIsInit; }
  Signal<Self&> OnInit, OnChange;  // once; after every answer

  // With a delay, once for all calls that follow each other faster; while updates are not allowed, when they
  // are.
  void Save(std::function<void(AnvilCommand&)> callback = nullptr) {
    fHasPendingUpdates = !fAllowsUpdates;
    if (fHasPendingUpdates) return;
    if (fDelay <= 0) return Flush(std::move(callback));
    platform::Runtime& runtime = platform::Runtime::Current();
    runtime.clearTimeout(fFlush);
    fFlush = runtime.setTimeout(fDelay, WhileAlive(this, [this] { Flush(nullptr); }));
  }
  void Load() { fStorage->DoSync(); }
  void Clear() {
    fStorage->SetValue(std::nullopt, {.callback = WhileAlive(this, [this](AnvilCommand& command) {
                                        if (command.Success) Reset();
                                      })});
  }

  bool AllowUpdates() const { return fAllowsUpdates; }
  void SetAllowUpdates(bool value) {
    fAllowsUpdates = value;
    if (value && fHasPendingUpdates) Save();
  }
  int64_t Delay() const { return fDelay; }
  void SetDelay(int64_t ms) { fDelay = ms; }

 protected:
  virtual void OnInitialized() {}
  virtual void OnUpdated() {}
  virtual void Reset() = 0;  // the stored value has been cleared

 private:
  void Flush(std::function<void(AnvilCommand&)> callback) {
    fStorage->SetValue(this->GetBytes(), {.callback = std::move(callback)});
  }
  void HandleSync() {
    if (const std::optional<Bytes>& bytes = fStorage->Value())
      Guard(Log::LEVEL_ERROR,
            "Failed to read " + fStorage->StorageId() + ", e=", [&] { this->Parse(*bytes); });
    Self& self = static_cast<Self&>(*this);
    if (!std::exchange(fIsInit, true)) {
      OnInit.dispatch(self);
      OnInitialized();
    }
    OnChange.dispatch(self);
    OnUpdated();
  }

  Ref<AnvilByteArray> fStorage;
  Ref<AnvilTransaction> fTransaction;  // until it is made
  int64_t fDelay;
  uint32_t fFlush = 0;
  bool fIsInit = false, fAllowsUpdates = true, fHasPendingUpdates = false;
};

}  // namespace anvil
