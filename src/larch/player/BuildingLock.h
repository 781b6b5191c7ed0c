// Locks on actions of buildings: the device whose write the store accepts holds it, to the end of the run.
#pragma once

#include "anvil/AbstractStorage.h"
#include "anvil/AnvilHash.h"

namespace larch {

using namespace util;

class BuildingLock : public Single<BuildingLock, anvil::AbstractStorage> {
 public:
  void Construct() override;

  void CheckLock(int objectId, int action, std::function<void(bool isHeld)> callback);

 protected:
  void PostInit() override;

 private:
  Ref<anvil::AnvilHash<std::string, int32_t>> fStorage;
};

}  // namespace larch
