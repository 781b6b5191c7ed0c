#include "hm/HMCore.h"

#include "hm/HMTheme.h"
#include "larch/analytics/GA.h"
#include "platform/display/Display.h"

namespace hm {

void HMCore::InitTheme() {
  LarchCore::InitTheme();
  Make<HMTheme>(platform::Display::Current().stage());
}

void HMCore::InitAnalytics() { Make<larch::GA>(); }

}  // namespace hm
