// The registry of live objects: counts them by class and finds them by helper id. Registering keeps
// nothing alive; objects leave when disposed or gone.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "util/Object.h"

namespace util {

struct InstanceRegistry;

struct InstanceEntry {
  InstanceEntry(Object& object, Ref<InstanceRegistry> registry);
  InstanceEntry(const InstanceEntry&) = delete;
  ~InstanceEntry();

  Object& object;
  const uint64_t order;
  std::string helperId, dataId;
  Ref<InstanceRegistry> registry;
};

class InstanceCounter {
 public:
  static void Register(Object& object);

  // In order of registration; the first one, or null. Several objects may carry the same id.
  static Ref<Object> GetByHelperId(const std::string& id);
  static std::vector<Ref<Object>> GetAllByHelperId(const std::string& id);
  static Ref<Object> GetByDataId(const std::string& id);
  static std::vector<Ref<Object>> GetAllByDataId(const std::string& id);

  // Every object whose class name contains one of the texts, once for each text.
  static std::vector<Ref<Object>> Get(const std::vector<std::string>& filter);
  static std::map<std::string, int> Counts();
  static void Stats(const std::vector<std::string>& filter = {});  // to the debug output

 private:
  friend class Object;
  static void SetId(Object& object, std::string InstanceEntry::*which, std::string id);
};

}  // namespace util
