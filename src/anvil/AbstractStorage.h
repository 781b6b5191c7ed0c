// A bundle of stored objects that one part of the game needs: it waits for other services, asks for all its
// objects, in one transaction if wanted, and says when they are there.
//
//   struct Research : AbstractStorage {
//     explicit Research(Ref<AnvilTransaction> start) : AbstractStorage(start) {
//       Pets = AddStorage(AnvilHash<int32_t, int32_t>::GetInstance(23, EInitPolicy::NEVER));
//     }
//     Ref<AnvilHash<int32_t, int32_t>> Pets;
//   };
#pragma once

#include "anvil/AbstractAnvilObject.h"
#include "base/IInitializable.h"

namespace anvil {

class AbstractStorage : public Object, public base::IInitializable {
 public:
  // `transaction`: of the caller, who executes it. Without one the bundle makes and executes its own, or
  // asks for each object alone.
  explicit AbstractStorage(bool useTransaction = false) : fUsesTransaction(useTransaction) {}
  explicit AbstractStorage(Ref<AnvilTransaction> transaction)
      : fTransaction(std::move(transaction)), fUsesTransaction(true) {}

  void Init() override;
  bool IsInitializing() const { return fIsInitializing && !IsInit(); }
  Signal<double> OnProgress;  // 0 to 1

  // An object that somebody else loads, and without which the bundle isn't ready.
  void RegisterExternalAnvilObjectRequirement(const Ref<AbstractAnvilObject>& object);

 protected:
  // Before Init() only.
  void AddRequirement(const Ref<IInitializable>& service);
  template <class T>
  Ref<T> AddStorage(const Ref<T>& object) {
    Declare(object);
    return object;
  }

  // In this order.
  virtual void DoRequirementsInitialized() {}
  virtual void InitExternalData(const Ref<AnvilTransaction>& /*transaction*/) {
  }                                // may add commands of its own
  virtual void DoInitialized() {}  // all loaded, not ready yet
  virtual void PostInit() {}       // after OnInit

 private:
  void Declare(const Ref<AbstractAnvilObject>& object);
  void CheckRequirements();
  void InitStorage();
  void CheckStorage();

  std::vector<Ref<IInitializable>> fRequirements;
  std::vector<Ref<AbstractAnvilObject>> fObjects, fExternal;
  std::vector<Connection> fWaiting;
  Ref<AnvilTransaction> fTransaction;
  bool fUsesTransaction, fIsInitializing = false;
};

}  // namespace anvil
