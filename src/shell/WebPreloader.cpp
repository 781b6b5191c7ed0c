#include "shell/WebPreloader.h"

#include "base/text/LocalizationManager.h"
#include "core/Config.h"
#include "platform/native/LoadedImage.h"
#include "platform/page/WebPage.h"
#include "shell/MouseWheelTrap.h"

namespace shell {

using platform::WebPage;

// As in "en_US"; it becomes part of an address.
static std::string LocaleOfPage() {
  const std::string locale = WebPage::Current().parameter("lang").value_or("");
  const bool isGood =
      std::all_of(locale.begin(), locale.end(), [](char c) { return std::isalpha(uint8_t(c)) || c == '_'; });
  return isGood && !locale.empty() ? locale : std::string(base::LocalizationManager::DEFAULT_LANGUAGE);
}

Ref<StartScreen> WebPreloader::MakeScreen() {
  const Ref<StartScreen> screen = Make<StartScreen>(fOptions.Edition + "/start-page-", true);
  screen->SetBackground(Make<platform::LoadedImage>(core::Config::Instance()->ApplicationCdnUrl() +
                                                    "!web/!l/preloader-bg-" + LocaleOfPage() + ".jpg"));
  return screen;
}

bool WebPreloader::IsInDevelopment() const { return !WebPage::Current().available(); }

void WebPreloader::StartUp() {
  MouseWheelTrap::Setup();
  StartClient(fOptions.NetworkId);
}

}  // namespace shell
