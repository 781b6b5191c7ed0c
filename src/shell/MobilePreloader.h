// The game installed on a device. A phone first gets the pictures for its screen, all in one. Players may log
// into Facebook before they begin, or play as the device's guest.
#pragma once

#include "core/download/MobileAssetDownloader.h"
#include "shell/BasePreloader.h"

namespace shell {

class MobilePreloader : public BasePreloader {
 public:
  using BasePreloader::BasePreloader;

 protected:
  std::string Language() const override;
  Ref<StartScreen> MakeScreen() override;
  void StartUp() override;
  bool IsInDevelopment() const override;

 private:
  void AskForVersion();
  void GetAssets();
  void HandleAssets(bool success);
  void StartSocial();
  void ChooseLogin(const Ref<beacon::ISNConnector>& connector, const std::function<void()>& goOn);

  Ref<core::MobileAssetDownloader> fAssets;  // until they are there
  bool fIsAsking = false, fIsVersionTold = false;
};

}  // namespace shell
