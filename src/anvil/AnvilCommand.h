// One read or one change of a stored object, on its way from the object to the server and back.
#pragma once

#include "anvil/AnvilResult.h"
#include "anvil/Codes.h"

namespace anvil {

class AbstractAnvilObject;
class AnvilTransaction;

// An entry of the queue: a command, or a transaction of several.
class IAnvilExecutable : public Object {
 public:
  using Writer = base::BitVector::Writer;

  virtual void GetGroupBytesExt(Writer& out) const = 0;
  virtual std::vector<Ref<class AnvilCommand>> Commands() = 0;
  // Takes a result for each and moves on. Gives whether all succeeded.
  virtual bool TakeResults(AnvilResult*& next) = 0;
  // The same against the offline copy.
  virtual bool ExecOffline() = 0;
};

// What a change asks for besides itself.
struct Change {
  bool commit = false;  // show the new value at once; the server's word replaces it
  Ref<AnvilTransaction> transaction;
  std::function<void(class AnvilCommand&)> callback;  // once the result has been applied
  bool overrideCaS = false;                           // whatever mark the value has by now
};

class AnvilCommand : public IAnvilExecutable {
 public:
  AnvilCommand(Ref<AbstractAnvilObject> source, int command, std::optional<Bytes> data = {}, int index = -1,
               std::optional<Bytes> hashIndex = {})
      : fSource(std::move(source)),
        fCommand(command),
        fData(std::move(data)),
        fIndex(index),
        fHashIndex(std::move(hashIndex)),
        fCommandIndex(NextCommandIndex()) {}

  const Ref<AbstractAnvilObject>& Source() const { return fSource; }
  int Command() const { return fCommand; }
  const std::optional<Bytes>& Data() const { return fData; }  // a whole value, an item or a delta
  int Index() const { return fIndex; }                        // in a list
  // In a hash: the index, alone in a record; none asks for a new number.
  const std::optional<Bytes>& HashIndex() const { return fHashIndex; }
  uint32_t CommandIndex() const { return fCommandIndex; }  // in the order of making, from 1
  std::string ToString() const;                            // for the log

  // To read in the callback.
  bool Success = false;
  int InsertIndex = -1;  // the new number of an entry that was added without one

  std::function<void(AnvilCommand&)> ClientCallback;
  bool OverrideCaS = false;

  void ProcessResult(AnvilResult& result);

  void GetGroupBytesExt(Writer& out) const override;
  std::vector<Ref<AnvilCommand>> Commands() override { return {RefTo(this)}; }
  bool TakeResults(AnvilResult*& next) override;
  bool ExecOffline() override;

  // The same as records of their own: one command, several, and one among those of a transaction.
  Bytes GetBytes() const;
  static Bytes FromListToBytes(const std::vector<Ref<AnvilCommand>>& commands);
  Bytes GetBytesForTransaction() const;

 protected:
  void DoDispose() override;

 private:
  static uint32_t NextCommandIndex();
  void Apply(const AnvilResult& result);
  void Refuse(AnvilResult& result);
  void AddAim(Writer& out) const;
  void AddPlace(Writer& out, int indexBits) const;
  void LoadAgain();

  Ref<AbstractAnvilObject> fSource;
  int fCommand;
  std::optional<Bytes> fData;
  int fIndex;
  std::optional<Bytes> fHashIndex;
  uint32_t fCommandIndex;
};

}  // namespace anvil
