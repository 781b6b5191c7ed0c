#include "anvil/AbstractStorage.h"

#include "anvil/AnvilTransaction.h"

namespace anvil {

void AbstractStorage::AddRequirement(const Ref<IInitializable>& service) {
  if (!service) throw std::invalid_argument("Requirement object cannot be null");
  if (fIsInitializing)
    throw std::logic_error(
        "The storage is already being initialized or is initialized. Requirements may only be added before "
        "initialization.");
  fRequirements.push_back(service);
}

void AbstractStorage::Declare(const Ref<AbstractAnvilObject>& object) {
  if (fIsInitializing)
    throw std::logic_error(
        "The storage is already being initialized or is initialized. Storage objects may only be added "
        "before "
        "initialization.");
  fObjects.push_back(object);
}

void AbstractStorage::RegisterExternalAnvilObjectRequirement(const Ref<AbstractAnvilObject>& object) {
  if (!object)
    throw std::invalid_argument(
        "[AbstractStorage.RegisterExternalAnvilObjectRequirement] Cannot register null requirement");
  fExternal.push_back(object);
}

void AbstractStorage::Init() {
  if (std::exchange(fIsInitializing, true)) return;
  CheckRequirements();
}

void AbstractStorage::Load(const Ref<AnvilTransaction>& transaction) {
  if (!fIsInitializing) fTransaction = transaction;
  Init();
}

// Gives how many are ready, and calls again whenever one of the others is.
template <class T, class F>
static size_t CountReady(const std::vector<Ref<T>>& all, std::vector<Connection>& waiting, F again) {
  size_t ready = 0;
  for (const Ref<T>& one : all) {
    if (one->IsInit())
      ++ready;
    else
      waiting.push_back(one->OnInit.addOnce(again));
  }
  return ready;
}

static double Part(size_t ready, size_t all) { return all == 0 ? 1 : double(ready) / double(all); }

void AbstractStorage::CheckRequirements() {
  fWaiting.clear();
  const size_t ready = CountReady(fRequirements, fWaiting, WhileAlive(this, [this] { CheckRequirements(); }));
  OnProgress.dispatch(Part(ready, fRequirements.size()) / 2);
  if (ready < fRequirements.size()) return;
  DoRequirementsInitialized();
  InitStorage();
  CheckStorage();
}

void AbstractStorage::InitStorage() {
  const bool isOwn = !fTransaction;
  const Ref<AnvilTransaction> load = isOwn ? AnvilTransaction::New() : std::exchange(fTransaction, nullptr);
  for (const Ref<AbstractAnvilObject>& object : fObjects) object->Load(load);
  Guard(Log::LEVEL_FATAL,
        "Failed to Initialize external data in AbstractStorage, e=", [&] { InitExternalData(load); });
  if (isOwn) load->Exec();
}

void AbstractStorage::CheckStorage() {
  if (IsInit()) return;
  fWaiting.clear();
  const auto again = WhileAlive(this, [this] { CheckStorage(); });
  const size_t ready = CountReady(fObjects, fWaiting, again);
  const size_t external = CountReady(fExternal, fWaiting, again);
  OnProgress.dispatch(0.5 + Part(ready, fObjects.size()) / 2);
  if (ready < fObjects.size() || external < fExternal.size()) return;
  DoInitialized();
  Guard(Log::LEVEL_WARNING,
        "Failed to DispatchInit for " + ClassName(*this) + ", e=", [&] { DispatchInit(); });
  PostInit();
}

}  // namespace anvil
