#include "mv/MVCore.h"

#include "mv/MVTheme.h"
#include "platform/display/Display.h"

namespace mv {

using namespace util;

void MVCore::InitTheme() {
  for (const std::string atlas : {"ui", "food"})
    Guard(Log::LEVEL_FATAL,
          "Failed to RegisterLocalAtlas '" + atlas + "', e=", [&] { RegisterAtlas(atlas); });
  Make<MVTheme>(platform::Display::Current().stage());
}

}  // namespace mv
