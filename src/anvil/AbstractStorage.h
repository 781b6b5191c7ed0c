// A bundle of stored objects that one part of the game needs: it waits for other services, asks for all its
// objects in one transaction, and says when they are there.
//
//   struct Research : AbstractStorage {
//     Ref<AnvilHash<int32_t, int32_t>> Pets = AddStorage(AnvilHash<int32_t, int32_t>::GetInstance(23));
//   };
#pragma once

#include "anvil/AbstractAnvilObject.h"
#include "base/IInitializable.h"

namespace anvil {

class AbstractStorage : public Object, public base::IInitializable {
 public:
  void Init() override;
  // The same with the caller's transaction, which the caller executes.
  void Load(const Ref<AnvilTransaction>& transaction);
  bool IsInitializing() const { return fIsInitializing && !IsInit(); }
  Signal<double> OnProgress;  // 0 to 1

  // An object that is loaded elsewhere, and without which the bundle isn't ready.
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
  virtual void InitExternalData(const Ref<AnvilTransaction>&) {}  // may add commands of its own
  virtual void DoInitialized() {}                                 // all loaded, not ready yet
  virtual void PostInit() {}                                      // after OnInit

 private:
  void Declare(const Ref<AbstractAnvilObject>& object);
  void CheckRequirements();
  void InitStorage();
  void CheckStorage();

  std::vector<Ref<IInitializable>> fRequirements;
  std::vector<Ref<AbstractAnvilObject>> fObjects, fExternal;
  std::vector<Connection> fWaiting;
  Ref<AnvilTransaction> fTransaction;  // the caller's, until the objects are asked for
  bool fIsInitializing = false;
};

}  // namespace anvil
