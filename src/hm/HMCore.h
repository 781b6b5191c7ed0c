// The pet edition from its first step on.
#pragma once

#include "hm/HMGameSettings.h"
#include "larch/shell/LarchCore.h"

namespace hm {

class HMCore : public larch::LarchCore {
 public:
  HMCore() : LarchCore(HMGameSettings()) {}

 protected:
  void InitTheme() override;
  void InitAnalytics() override;
};

}  // namespace hm
