#include "hm/HMCore.h"

#include "hm/HMTheme.h"
#include "platform/display/Display.h"

namespace hm {

void HMCore::InitTheme() {
  LarchCore::InitTheme();
  Make<HMTheme>(platform::Display::Current().stage());
}

}  // namespace hm
