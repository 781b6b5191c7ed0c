// Small numbers and texts that the service keeps about the player, by EVariableSpecs: for all games, or for
// this one. Most are its own counts of sessions and purchases.
#pragma once

#include "beacon/BeaconClient.h"

namespace beacon {

class BeaconClient_Variables : public IBeaconExtension {
 public:
  void SoftInit() override {}

  // Those that were never set are missing.
  void GetUserVariables(const std::vector<int32_t>& ids,
                        std::function<void(const std::vector<Ref<UserVariable>>&)> callback);
  void GetApplicationUserVariables(
      const std::vector<int32_t>& ids,
      std::function<void(const std::vector<Ref<ApplicationUserVariable>>&)> callback);

  using OnStored = std::function<void(bool isStored)>;
  void SetUserVariableInt(int32_t id, int32_t value, OnStored callback = nullptr);
  void SetApplicationUserVariableInt(int32_t id, int32_t value, OnStored callback = nullptr);
};

}  // namespace beacon
