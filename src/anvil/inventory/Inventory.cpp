#include "anvil/inventory/Inventory.h"

namespace anvil {

struct InventoryStatics {
  Weak<Inventory> instance;
  std::vector<Ref<Resource>> resources;
};
static InventoryStatics& S() { return Context::Of<InventoryStatics>(); }

Ref<Inventory> Inventory::Instance() { return S().instance.lock(); }

void Inventory::Construct() {
  if (Instance()) throw std::invalid_argument("Cannot instantiate Inventory more than once");
  const Ref<DataCore> core = DataCore::Instance();
  if (core && (core->IsInitializing() || core->IsInit()))
    throw std::invalid_argument("Inventory should always be initialized BEFORE DataCore");
  S().instance = RefTo(this);
  Keep(DataCore::OnInitExternalData().addOnce([this](DataCore& c) { InitResources(c); }));
}

void Inventory::InitResources(DataCore& core) {
  for (const Ref<Resource>& resource : S().resources) resource->InitData(core);
  DoOnReady();
  Keep(core.OnInit.addOnce([this] { DoOnDataInit(); }));
}

void Inventory::Register(const Ref<Resource>& resource) { S().resources.push_back(resource); }

const std::vector<Ref<Resource>>& Inventory::All() { return S().resources; }

Ref<Resource> Inventory::Find(int id) {
  for (auto r = S().resources.rbegin(); r != S().resources.rend(); ++r)
    if ((*r)->ResourceId() == id) return *r;  // a later one takes the place of a former one
  return nullptr;
}

static bool Refuse(const char* handler, const Resource& resource, int dataId, int64_t amount) {
  Log::Err(std::string(handler) + " is not implemented, r=[" + std::to_string(resource.ResourceId()) + "] " +
           resource.Name() + "[" + std::to_string(dataId) + "] missing Amount=" + std::to_string(amount) +
           ". DEFAULT=>CANCELED");
  return false;
}
bool Inventory::DoNegativeValueHandler(Resource& resource, int dataId, int64_t missing) {
  return Refuse("NegativeValueHandler", resource, dataId, missing);
}
bool Inventory::DoCapReached(Resource& resource, int dataId, int64_t extra) {
  return Refuse("CapReached", resource, dataId, extra);
}

}  // namespace anvil
