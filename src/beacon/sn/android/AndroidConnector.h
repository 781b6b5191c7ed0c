// A phone. It is a player by itself. After logging into Facebook the player has friends, too, and is the same
// on every device.
#pragma once

#include "beacon/data/Codes.h"
#include "beacon/sn/fb/GraphConnector.h"
#include "platform/extension/Sharing.h"

namespace beacon {

class AndroidConnector : public GraphConnector, public IMobileFBConnect {
 public:
  void Construct() override;
  void SoftInit(std::function<void()> callback) override;  // also the first time: who is logged in?

  int NetworkId() const override { return Network::ANDROID; }
  void SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                               OnSent callback) override;
  void PostPhoto(const Bytes& jpeg, const Ref<platform::Bitmap>& bitmap, const std::string& caption,
                 std::function<void(const std::optional<std::string>&)> callback) override;
  void RequestPermission(const std::string& permissions, OnPermission callback) override;
  void RequestPostPhotoPermission(OnPermission callback) override { RequestPermission("", callback); }

  bool IsMultiSN() const override { return true; }
  bool UseMultiSN() const override { return IsFBAuthenticated() && fFBUID; }
  int SecondaryNetworkId() const override { return Network::FACEBOOK; }
  std::string SecondaryUID() const override { return fFBUID.value_or(""); }
  std::string PrimaryUID() const override { return fDeviceUID; }

  bool SupportsFB() const override { return fSharing->isSupported() && fSharing->supportsFacebook(); }
  bool IsFBAuthenticated() const override { return SupportsFB() && fSharing->isLoggedIn(); }
  std::string DeviceUID() const override { return fDeviceUID; }
  std::optional<std::string> FBUID() const override { return fFBUID; }
  void LoginFB(std::function<void()> callback) override;
  void LogoutFB(std::function<void(bool wasLoggedIn)> callback) override;

 protected:
  void AskGraph(const std::string& path, const Bag& parameters, OpenCalls::Answer callback) override;
  int NetworkOfPeople() const override { return Network::FACEBOOK; }
  bool IsSocial() const override { return IsFBAuthenticated(); }
  bool CanBeSocial() const override { return fSharing->isSupported(); }

 private:
  void HandleAnswer(const platform::Sharing::GraphAnswer& answer);
  void HandleDialog(const platform::Sharing::DialogAnswer& answer);

  Ref<platform::Sharing> fSharing;
  std::string fDeviceUID;
  std::optional<std::string> fFBUID;
  int fRequests = 0;
};

}  // namespace beacon
