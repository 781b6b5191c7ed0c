// The game installed on a device. Players may log into Facebook before they begin, or play as whom the device
// knows.
#pragma once

#include "shell/BasePreloader.h"

namespace shell {

class MobilePreloader : public BasePreloader {
 public:
  using BasePreloader::BasePreloader;

 protected:
  Ref<StartScreen> MakeScreen() override;
  void StartUp() override;
  bool IsInDevelopment() const override;

 private:
  void StartSocial();
  void ChooseLogin(const Ref<beacon::ISNConnector>& connector, const std::function<void()>& goOn);
};

}  // namespace shell
