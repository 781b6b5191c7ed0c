// A stored run of time: it began then and lasts so long. The server keeps the record, and the server's clock
// decides, so a timer runs on while the game is closed and whatever the device's clock says.
#pragma once

#include "anvil/AnvilHash.h"
#include "base/record/Record.h"

namespace anvil {

struct TimerRecord : base::Record<TimerRecord> {
  using Record::Record;
  std::optional<Date> Begin;  // none when idle
  int64_t Delay = 0;          // seconds
  std::optional<Bytes> Data;  // what it is for

  template <class IO>
  void Fields(IO& io) {
    io.Version(4, 1);
    io.Date(Begin);
    io.Long(Delay);
    io.ByteArray(Data);
  }
};

class AnvilTimer : public Object {
 public:
  using Hash = AnvilHash<int32_t, Bytes>;
  using Callback = std::function<void(AnvilCommand&)>;

  AnvilTimer(Ref<Hash> hash, int objectId)
      : fHash(std::move(hash)), fObjectId(objectId) {}                  // follows its record
  explicit AnvilTimer(const Bytes& record) { fRecord->Parse(record); }  // as it was once
  void Construct() override;

  // The timers' "now", told whenever the server's time is learnt.
  static void OverrideDatetime(Date now);
  static Date Now();

  bool IsValid() const { return fHash != nullptr; }
  int ObjectId() const { return fObjectId; }
  const std::optional<Date>& BeginDate() const { return fRecord->Begin; }
  int64_t Delay() const { return fRecord->Delay; }
  Bytes Data() const { return fRecord->Data.value_or(Bytes()); }

  double SecondsRunning() const;
  double SecondsToComplete() const { return double(Delay()) - SecondsRunning(); }  // negative once it is over
  bool IsActive() const { return fRecord->Begin && fRecord->Delay != 0 && fRecord->Data; }
  bool IsComplete() const { return IsActive() && SecondsToComplete() <= 0; }

  // Each stores the record, alone or with others; the callback comes with the server's answer.
  void Set(Date begin, int64_t delay, const Bytes& data, Callback callback = nullptr,
           const Ref<AnvilTransaction>& transaction = nullptr);
  void Reset(Callback callback = nullptr, const Ref<AnvilTransaction>& transaction = nullptr);
  // Negative: it ends earlier. Charges nothing.
  void Haste(int64_t seconds, Callback callback = nullptr,
             const Ref<AnvilTransaction>& transaction = nullptr);
  void SetRaw(const Bytes& record);
  void Destroy();
  void SetHashId(int hashId, int objectId);  // it moves, and is stored there
  bool Equals(const AnvilTimer& other) const { return fHash == other.fHash && fObjectId == other.fObjectId; }

  Bytes GetBytes() const { return fRecord->GetBytes(); }
  std::string ToString() const;  // for the log

 private:
  void Store(Callback callback, const Ref<AnvilTransaction>& transaction = nullptr);

  Ref<Hash> fHash;
  int fObjectId = 0;
  Ref<TimerRecord> fRecord = Make<TimerRecord>();
};

// The timers of one hash, by their number.
class AnvilTimerCollection : public Object {
 public:
  explicit AnvilTimerCollection(int hashId) : fHash(AnvilTimer::Hash::GetInstance(hashId)) {}
  void Construct() override;
  void Load(const Ref<AnvilTransaction>& transaction = nullptr) { fHash->Load(transaction); }

  bool IsInit() const { return fIsInit; }
  const Ref<AnvilTimer::Hash>& HashRef() const { return fHash; }
  Ref<AnvilTimer> Get(int id) const;  // null when there is none, and before all have loaded
  Ref<AnvilTimer> Add(int id, Date begin, int64_t delay, const Bytes& data = {},
                      AnvilTimer::Callback callback = nullptr,
                      const Ref<AnvilTransaction>& transaction = nullptr);
  void Delete(int id);

  Signal<AnvilTimerCollection&> OnInit;
  Signal<int, const AnvilTimer*, const AnvilTimer*> OnTimerChanged;  // now and before, null for none
  Signal<> OnChange;
  Signal<AnvilCommand&> OnSync;

 private:
  void HandleSync(AnvilCommand& command);

  Ref<AnvilTimer::Hash> fHash;
  std::map<int, Ref<AnvilTimer>> fTimers;
  bool fIsInit = false;
};

}  // namespace anvil
