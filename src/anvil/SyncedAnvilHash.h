// A hash of records as typed objects. T is a record with a field `int32_t HashId = -1`, its number in the
// hash. Changes of a record count at once; records come and go when the server has answered.
//
//   const Ref<SyncedAnvilHash<Pet>> pets = start->Load(Make<SyncedAnvilHash<Pet>>(15));
//   pet->Coins = 0;
//   pets->Update(pet);
#pragma once

#include "anvil/AnvilHash.h"

namespace anvil {

template <class T>
class SyncedAnvilHash : public Object {
 public:
  using Hash = AnvilHash<int32_t, Bytes>;
  using Callback = std::function<void(int id, bool success)>;

  explicit SyncedAnvilHash(int anvilHashId) : fHash(Hash::GetInstance(anvilHashId)) {}
  void Construct() override {
    Keep(fHash->OnSync.add([this](AbstractAnvilObject&, AnvilCommand& command) { HandleSync(command); }));
    if (fHash->IsInit()) ReadAll();
  }
  void Load(const Ref<AnvilTransaction>& transaction = nullptr) {  // all records are made anew
    fHash->Load(transaction);
  }

  bool IsInit() const { return fIsInit; }
  const Ref<Hash>& HashRef() const { return fHash; }
  Ref<T> Get(int id) const {
    const auto found = fRecords.find(id);
    return found == fRecords.end() ? nullptr : found->second;
  }
  std::vector<Ref<T>> List() const {  // by ascending number
    std::vector<Ref<T>> list;
    for (const auto& [id, record] : fRecords) list.push_back(record);
    return list;
  }

  // The record gets its number with the answer, and is in the mirror from then on.
  void Insert(const Ref<T>& record, Callback callback = nullptr,
              const Ref<AnvilTransaction>& transaction = nullptr) {
    if (record->HashId > 0) throw std::invalid_argument("The inserted object should have an Id equal to -1");
    fInserting.emplace_back(fHash->AddOrUpdate({}, record->GetBytes(), Tell(callback, transaction)), record);
  }
  void InsertWithId(const Ref<T>& record, Callback callback = nullptr,
                    const Ref<AnvilTransaction>& transaction = nullptr) {
    if (Get(record->HashId)) throw std::invalid_argument("An item with the same HashId already exists");
    fRecords[record->HashId] = record;
    Send(*record, callback, transaction);
  }
  void Update(const Ref<T>& record, Callback callback = nullptr,
              const Ref<AnvilTransaction>& transaction = nullptr) {
    if (record->HashId <= 0)
      throw std::invalid_argument("The update object should have an Id greater than 0");
    Send(*record, callback, transaction);
  }
  void Remove(int id, Callback callback = nullptr, const Ref<AnvilTransaction>& transaction = nullptr) {
    fHash->DeleteIndex(id, Tell(callback, transaction));
  }

  Signal<SyncedAnvilHash&> OnInit;  // after every full reading
  Signal<int> OnInserted, OnUpdated, OnRemoved;

 private:
  // Committed, so that no answer to a former change brings back what this one has used up.
  void Send(const T& record, const Callback& callback, const Ref<AnvilTransaction>& transaction) {
    Change change = Tell(callback, transaction);
    change.commit = true;
    fHash->AddOrUpdate(record.HashId, record.GetBytes(), change);
  }
  static Change Tell(const Callback& callback, const Ref<AnvilTransaction>& transaction) {
    Change change{.transaction = transaction};
    if (callback)
      change.callback = [callback](AnvilCommand& command) {
        const bool isNew = !command.HashIndex();
        callback(isNew ? std::max(command.InsertIndex, 0) : Hash::IndexOf(command), command.Success);
      };
    return change;
  }

  void ReadAll() {
    fRecords.clear();
    for (const auto& [id, bytes] : fHash->Value()) Read(id, Make<T>());
    fIsInit = true;
    OnInit.dispatch(*this);
  }
  void Read(int id, const Ref<T>& record) {
    record->HashId = id;
    Guard(Log::LEVEL_FATAL,
          "Failed to read record " + std::to_string(id) + " of " + fHash->StorageId() + ", e=", [&] {
            record->Parse(*fHash->Find(id));
            fRecords[id] = record;
          });
  }

  void HandleSync(AnvilCommand& command) {
    const int code = command.Command();
    if (code == ECommands::GET || code == ECommands::SET) return ReadAll();
    const Ref<T> inserted = TakeInserted(command);
    if (inserted && !command.Success) return;  // it has got no number
    const int id = Hash::IndexOf(command);
    const Ref<T> present = Get(id);
    if (!fHash->Find(id)) {
      fRecords.erase(id);
      if (present) OnRemoved.dispatch(id);
      return;
    }
    // The bytes that the hash shows count: the server may have refused the change, or have its own idea.
    Read(id, inserted ? inserted : present ? present : Make<T>());
    (present ? OnUpdated : OnInserted).dispatch(id);
  }

  Ref<T> TakeInserted(const AnvilCommand& command) {
    for (size_t i = 0; i < fInserting.size(); ++i) {
      if (fInserting[i].first.get() != &command) continue;
      const Ref<T> record = fInserting[i].second;
      fInserting.erase(fInserting.begin() + int(i));
      return record;
    }
    return nullptr;
  }

  Ref<Hash> fHash;
  std::map<int, Ref<T>> fRecords;
  std::vector<std::pair<Ref<AnvilCommand>, Ref<T>>> fInserting;
  bool fIsInit = false;
};

}  // namespace anvil
