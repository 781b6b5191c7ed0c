// All resources of the player. Made before the data core, it has their objects loaded with the others, and
// decides what happens at the limits.
#pragma once

#include "anvil/inventory/Resource.h"

namespace anvil {

class Inventory : public Object {
 public:
  void Construct() override;
  static Ref<Inventory> Instance();

  Signal<Resource&, int, int> OnChanged;  // of every resource

  // Whether a change may leave less than nothing, or more than the cap. The least one says no.
  virtual bool DoNegativeValueHandler(Resource& resource, int dataId, int64_t missing);
  virtual bool DoCapReached(Resource& resource, int dataId, int64_t extra);

  virtual void DoOnDataInit() {}  // all data of the game have been loaded

 protected:
  virtual void DoOnReady() {}  // every resource has its object

 private:
  friend class Resource;
  static void Register(const Ref<Resource>& resource);
  static Ref<Resource> Find(int id);
  static const std::vector<Ref<Resource>>& All();
  void InitResources(DataCore& core);
};

}  // namespace anvil
