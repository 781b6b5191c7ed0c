#include "hm/HMCore.h"

#include "hm/HMTheme.h"
#include "larch/analytics/GA.h"
#include "platform/display/Display.h"

namespace hm {

void HMCore::InitTheme() {
  Guard(Log::LEVEL_FATAL, "Failed to register local atlas in HMCore, e=", [] {
    RegisterAtlas("ui");
    RegisterAtlas("food");
  });
  Guard(Log::LEVEL_FATAL, "Failed to initialize theme in HMCore, e=", [] {
    Make<HMTheme>(platform::Display::Current().stage());
  });
}

void HMCore::InitAnalytics() { Make<larch::GA>(); }

}  // namespace hm
