#include "apps/Package.h"

#include <SDL.h>

#include "base/text/LocalizationManager.h"
#include "core/SystemCore.h"
#include "platform/Device.h"
#include "platform/data/Files.h"

// The package stands beside the folder of the programs.
void OpenPackage(const std::string& storage) {
  char* base = SDL_GetBasePath();
  const std::string folder = base ? base : "./";
  SDL_free(base);
  platform::Files::Current().open(folder + "../package", storage);
}

namespace {
struct Address {
  std::string text;
};
struct Locale {
  std::string text;
};
}  // namespace

void UseServer(const std::string& address, const std::string& edition) {
  util::Context::Of<Address>().text = address;
  core::SystemCore::Set({.BaseCDNUrl = address + "/cdn/" + edition + "/"});
}
const std::string& UsedServer() { return util::Context::Of<Address>().text; }

void UseLanguage(const std::string& locale) {
  util::Context::Of<Locale>().text = locale;
  platform::Device::Current().language = locale;
  base::LocalizationManager::SetLanguage(locale);  // for scenes, which have no preloader
}
const std::string& UsedLanguage() { return util::Context::Of<Locale>().text; }
