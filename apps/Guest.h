// A player without a social network, known by what the page says, or by the device.
#pragma once

#include "beacon/sn/Networks.h"
#include "platform/Device.h"
#include "platform/data/Files.h"
#include "platform/page/WebPage.h"

class Guest : public beacon::ISNConnector {
 public:
  explicit Guest(int network)
      : fNetwork(network), fUid(platform::WebPage::Current().parameter("uid").value_or(IdOfDevice())) {}

  static void Register(int network) {
    beacon::Networks::Register(network, [network](const beacon::Networks::OnReady& ready) {
      ready(util::Make<Guest>(network), nullptr);
    });
  }

  int NetworkId() const override { return fNetwork; }
  std::string UID() const override { return fUid; }
  void Override(const std::string& uid, const util::Var&) override { fUid = uid; }
  void RequestNetworkFriends(std::function<void(const beacon::SNUsers&)> callback) override {
    SetNetworkFriends({});
    if (callback) callback({});
  }
  void RequestUserInfo(const std::vector<std::string>&,
                       std::function<void(const beacon::SNUsers&)> callback) override {
    callback({});
  }
  void SendUserRequestToSnuids(const std::vector<std::string>&, const std::string&,
                               OnSent callback) override {
    callback({});
  }
  void PostPhoto(const util::Bytes&, const util::Ref<platform::Bitmap>&, const std::string&,
                 std::function<void(const std::optional<std::string>&)> callback) override {
    callback({});
  }
  void RequestPermission(const std::string&, OnPermission callback) override { callback(false); }
  void RequestPostPhotoPermission(OnPermission callback) override { callback(false); }

 protected:
  bool IsSocial() const override { return false; }

 private:
  static std::string IdOfDevice() {
    const bool hasStorage = !platform::Files::Current().storage().path("device").empty();
    return hasStorage ? platform::Device::Current().id().value_or("guest") : "guest";
  }

  const int fNetwork;
  std::string fUid;
};
