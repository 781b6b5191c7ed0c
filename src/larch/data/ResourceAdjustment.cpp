#include "larch/data/ResourceAdjustment.h"

#include "larch/data/CResource.h"
#include "larch/data/PlayerResources.h"
#include "larch/data/PlayerUnits.h"

namespace larch {

namespace {

// One item on its way to the store, and how to take it back.
struct Step {
  Ref<anvil::AnvilCommand> command;
  CResourceItem item;
};

// What the server did of a refused whole is undone.
void GiveBack(const std::vector<Step>& steps) {
  for (const Step& step : steps) {
    if (!step.command || !step.command->Success) continue;
    if (step.item.ResourceId == CResource::UNIT)
      PlayerUnits::Instance()->Remove(step.command->InsertIndex);
    else
      PlayerResources::Instance()->AdjustResource({step.item.ResourceId, -step.item.Amount});
  }
}

}  // namespace

void ResourceAdjustment::Start(const ResourceItems& all, Adjusted callback) {
  if (!callback) callback = [](bool, const ResourceItems&) {};
  ResourceItems items = all;
  std::erase_if(items, [](const CResourceItem& item) { return item.ResourceId == CResource::TIME_SECONDS; });
  const ResourceItems missing = PlayerResources::Instance()->VerifyResources(items);
  if (!missing.empty()) return callback(false, missing);

  const Ref<anvil::AnvilTransaction> transaction = anvil::AnvilTransaction::New();
  std::vector<Step> steps;
  for (const CResourceItem& item : items)
    steps.push_back({item.ResourceId == CResource::UNIT
                         ? PlayerUnits::Instance()->Award(item.CustomId, transaction)
                         : PlayerResources::Instance()->AdjustResource(item, {.transaction = transaction}),
                     item});
  if (transaction->Commands().empty()) return callback(true, {});
  transaction->Exec([items, steps = std::move(steps), callback = std::move(callback)](bool success) {
    if (success) return callback(true, {});
    GiveBack(steps);
    callback(false, PlayerResources::Instance()->VerifyResources(items));
  });
}

}  // namespace larch
