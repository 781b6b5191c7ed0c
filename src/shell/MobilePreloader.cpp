#include "shell/MobilePreloader.h"

#include "core/Density.h"
#include "core/NetConnectivity.h"
#include "platform/Device.h"

namespace shell {

using beacon::BeaconClient, beacon::IMobileFBConnect;
using platform::Device;

static std::string DetermineAssetSize() {
  return core::Density::Of(Device::Current().fullScreenWidth, Device::Current().fullScreenHeight).Name();
}

Ref<StartScreen> MobilePreloader::MakeScreen() {
  return Make<StartScreen>(fOptions.Edition + "/start-" + DetermineAssetSize() + "-", false);
}

bool MobilePreloader::IsInDevelopment() const { return !Device::Current().hasSystemProperties; }

void MobilePreloader::StartUp() { StartSocial(); }

void MobilePreloader::StartSocial() {
  fScreen->SetInfoText("Initializing Social Features...");
  BeaconClient::SetOnSNPreInit([this](const Ref<beacon::ISNConnector>& connector, const auto&,
                                      const std::function<void()>& goOn) { ChooseLogin(connector, goOn); });
  StartClient(Device::Current().isIOS() ? beacon::Network::iOS : beacon::Network::ANDROID);
}

void MobilePreloader::ChooseLogin(const Ref<beacon::ISNConnector>& connector,
                                  const std::function<void()>& goOn) {
  const std::function<void()> begin = WhileAlive(this, [this, goOn] {
    fScreen->SetInfoText("Initializing Beacon System...");
    goOn();
  });
  const Ref<IMobileFBConnect> facebook = As<IMobileFBConnect>(connector);
  const bool hasChoice = facebook && !facebook->IsFBAuthenticated() && facebook->SupportsFB();
  if (!hasChoice || !core::NetConnectivity::IsConnected()) return begin();
  fScreen->SetInfoText("");
  fScreen->Offer({{"play", begin}, {"connect", [this, facebook, begin] {
                                      fScreen->SetInfoText("Initializing Facebook...");
                                      facebook->LoginFB(begin);
                                    }}});
}

}  // namespace shell
