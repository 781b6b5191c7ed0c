#include "util/InstanceCounter.h"

#include "util/Class.h"
#include "util/Context.h"
#include "util/Machine.h"

namespace util {

using InstancesInOrder = std::map<uint64_t, InstanceEntry*>;
using InstancesById = std::map<std::string, InstancesInOrder, std::less<>>;

struct InstanceRegistry {
  uint64_t next = 0;
  InstancesInOrder all;
  InstancesById byHelperId, byDataId;

  InstancesById& By(std::string InstanceEntry::*which) {
    return which == &InstanceEntry::helperId ? byHelperId : byDataId;
  }
  void Forget(InstanceEntry& entry, std::string InstanceEntry::*which) {
    const auto found = By(which).find(entry.*which);
    if (found == By(which).end()) return;
    found->second.erase(entry.order);
    if (found->second.empty()) By(which).erase(found);
  }
};

struct CurrentRegistry {
  Ref<InstanceRegistry> registry = Make<InstanceRegistry>();
};
static InstanceRegistry& Registry() { return *Context::Of<CurrentRegistry>().registry; }

InstanceEntry::InstanceEntry(Object& o, Ref<InstanceRegistry> r)
    : object(o), order(r->next++), registry(std::move(r)) {
  registry->all.emplace(order, this);
}

InstanceEntry::~InstanceEntry() {
  registry->all.erase(order);
  registry->Forget(*this, &InstanceEntry::helperId);
  registry->Forget(*this, &InstanceEntry::dataId);
}

void InstanceCounter::Register(Object& object) {
  if (!object.fEntry && !object.isDisposed())
    object.fEntry = std::make_unique<InstanceEntry>(object, Context::Of<CurrentRegistry>().registry);
}

void InstanceCounter::SetId(Object& object, std::string InstanceEntry::*which, std::string id) {
  if (id.empty() && !object.fEntry) return;
  Register(object);
  if (!object.fEntry) return;
  InstanceEntry& entry = *object.fEntry;
  entry.registry->Forget(entry, which);
  entry.*which = std::move(id);
  if (!(entry.*which).empty()) entry.registry->By(which)[entry.*which].emplace(entry.order, &entry);
}

static std::vector<Ref<Object>> Living(const InstancesById& byId, const std::string& id) {
  std::vector<Ref<Object>> found;
  const auto entries = byId.find(id);
  if (entries == byId.end()) return found;
  for (const auto& [order, entry] : entries->second)
    if (Ref<Object> object = entry->object.weak_from_this().lock()) found.push_back(std::move(object));
  return found;
}

static Ref<Object> First(const std::vector<Ref<Object>>& found) {
  return found.empty() ? nullptr : found.front();
}

std::vector<Ref<Object>> InstanceCounter::GetAllByHelperId(const std::string& id) {
  return Living(Registry().byHelperId, id);
}
std::vector<Ref<Object>> InstanceCounter::GetAllByDataId(const std::string& id) {
  return Living(Registry().byDataId, id);
}
Ref<Object> InstanceCounter::GetByHelperId(const std::string& id) { return First(GetAllByHelperId(id)); }
Ref<Object> InstanceCounter::GetByDataId(const std::string& id) { return First(GetAllByDataId(id)); }

std::vector<Ref<Object>> InstanceCounter::Get(const std::vector<std::string>& filter) {
  std::vector<Ref<Object>> found;
  for (const auto& [order, entry] : Registry().all) {
    const std::string name = ClassName(entry->object);
    for (const std::string& part : filter)
      if (name.find(part) != std::string::npos)
        if (Ref<Object> object = entry->object.weak_from_this().lock()) found.push_back(std::move(object));
  }
  return found;
}

std::map<std::string, int> InstanceCounter::Counts() {
  std::map<std::string, int> counts;
  for (const auto& [order, entry] : Registry().all) ++counts[ClassName(entry->object)];
  return counts;
}

void InstanceCounter::Stats(const std::vector<std::string>& filter) {
  const auto& write = Machine::Current().debugLine;
  write(" " + std::string(30, '-') + " INSTANCE STATS " + std::string(34, '-'));
  for (const auto& [name, count] : Counts()) {
    const std::string line = name + "=" + std::to_string(count);
    if (filter.empty()) write(line);
    for (const std::string& part : filter)
      if (name.find(part) != std::string::npos) write(line);
  }
}

}  // namespace util
