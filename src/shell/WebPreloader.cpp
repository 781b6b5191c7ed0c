#include "shell/WebPreloader.h"

#include "base/text/LocalizationManager.h"
#include "core/Config.h"
#include "platform/page/WebPage.h"
#include "shell/MouseWheelTrap.h"

namespace shell {

using platform::WebPage;

std::string WebPreloader::Language() const { return WebPage::Current().parameter("lang").value_or(""); }

Ref<StartScreen> WebPreloader::MakeScreen() {
  const Ref<StartScreen> screen = Make<StartScreen>(fOptions.Edition + "/start-page-", true);
  screen->LoadBackground(core::Config::Instance()->ApplicationCdnUrl() + "!web/!l/preloader-bg-" +
                         base::LocalizationManager::Language() + ".jpg");
  return screen;
}

bool WebPreloader::IsInDevelopment() const { return !WebPage::Current().available(); }

void WebPreloader::StartUp() {
  MouseWheelTrap::Setup();
  StartClient(fOptions.NetworkId);
}

}  // namespace shell
