#include "shell/MobilePreloader.h"

#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "core/Await.h"
#include "core/Config.h"
#include "core/Density.h"
#include "core/NetConnectivity.h"
#include "platform/Device.h"
#include "platform/data/Files.h"

namespace shell {

using beacon::BeaconClient, beacon::IMobileFBConnect;
using platform::Device;

static std::string DetermineAssetSize() {
  return core::Density::Of(Device::Current().fullScreenWidth, Device::Current().fullScreenHeight).Name();
}

std::string MobilePreloader::Language() const { return Device::Current().language; }

Ref<StartScreen> MobilePreloader::MakeScreen() {
  return Make<StartScreen>(fOptions.Edition + "/start-" + DetermineAssetSize() + "-", false);
}

bool MobilePreloader::IsInDevelopment() const { return !Device::Current().hasSystemProperties; }

// ---- The pictures

void MobilePreloader::StartUp() {
  const bool isPhone = Device::Current().isAndroid() || Device::Current().isIOS();
  const bool canKeepFiles = !platform::Files::Current().storage().path("").empty();
  if (!isPhone || !canKeepFiles) return StartSocial();
  fAssets = Make<core::MobileAssetDownloader>(fOptions.MinimumOfflineGfxVersion, DetermineAssetSize());
  Keep(fAssets->OnProgress.add([this](int64_t loaded, int64_t total, double part) {
    const auto megabytes = [](int64_t bytes) { return double(bytes * 10 >> 20) / 10; };
    fScreen->SetProgress(part);
    fScreen->SetInfoText(base::Strings::Format(base::Lang("Downloading Assets ({0:0.0}/{1:0.0} MB)"),
                                               megabytes(loaded), megabytes(total)));
  }));
  Keep(fAssets->OnExtractBegin.add([this] { fScreen->SetInfoText("Extracting Assets..."); }));
  Keep(fAssets->OnComplete.add([this](bool success) { HandleAssets(success); }));
  AskForVersion();
}

// Without an answer the game begins with what it needs at least.
void MobilePreloader::AskForVersion() {
  fScreen->SetInfoText("Contacting Server...");
  core::NetConnectivity::Begin();  // the start needs the answer a little later
  BeaconClient::InitRS(core::Config::Instance()->GetString(core::Config::BEACON, "remoting"));
  const std::function<void(const Ref<beacon::Application>&)> take =
      WhileAlive(this, [this](const Ref<beacon::Application>& application) {
        if (!std::exchange(fIsAsking, false)) return;  // it comes too late
        fIsVersionTold = application != nullptr;
        if (application)
          fAssets->SetFileVersion(std::max(application->SigilOptions, fOptions.MinimumOfflineGfxVersion));
        GetAssets();
      });
  fIsAsking = true;
  BeaconClient::GetApplicationInfo(core::Await([take] { take(nullptr); }, take));
}

void MobilePreloader::GetAssets() {
  fScreen->SetInfoText("Downloading Assets...");
  fAssets->Start();
}

void MobilePreloader::HandleAssets(bool success) {
  if (!success)
    return ShowTrouble(fAssets->IsDiskFull() ? "There is not enough space on this device"
                                             : "Download Failed. Check your internet connection",
                       [this] { fIsVersionTold ? GetAssets() : AskForVersion(); });
  std::exchange(fAssets, nullptr)->dispose();
  fScreen->SetProgress(1);
  StartSocial();
}

// ---- The player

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
