// A portal that tells who plays, and nothing else: there are no friends, requests or photos, and nothing can
// be bought. A player that it doesn't name within ten seconds is the one that this browser remembers.
#pragma once

#include "beacon/data/Codes.h"
#include "beacon/sn/Networks.h"
#include "beacon/sn/OpenCalls.h"

namespace beacon {

class PortalConnector : public ISNConnector {
 public:
  explicit PortalConnector(int network) : fNetwork(network) {}

  // Makers for Networks.
  static void PlayInKongregate(const Networks::OnReady& ready);
  static void PlayInYahoo(const Networks::OnReady& ready);

  int NetworkId() const override { return fNetwork; }
  std::string UID() const override { return fUID; }
  void Override(const std::string& uid, const Var&) override { fUID = uid; }

  void RequestNetworkFriends(std::function<void(const SNUsers&)> callback) override;
  void RequestUserInfo(const std::vector<std::string>&,
                       std::function<void(const SNUsers&)> callback) override {
    callback({});
  }
  void SendUserRequestToSnuids(const std::vector<std::string>&, const std::string&,
                               OnSent callback) override {
    callback(std::nullopt);
  }
  void PostPhoto(const Bytes&, const Ref<platform::Bitmap>&, const std::string&,
                 std::function<void(const std::optional<std::string>&)> callback) override {
    callback(std::nullopt);
  }
  void RequestPermission(const std::string&, OnPermission callback) override { callback(false); }
  void RequestPostPhotoPermission(OnPermission callback) override { callback(false); }

 protected:
  bool IsSocial() const override { return false; }

 private:
  // The portal's client answers by its signal; what it says leads to the player.
  template <class Answer>
  void Enter(Answer& answer, std::function<std::string(const std::string&)> uidOf,
             const Networks::OnReady& ready);

  const int fNetwork;
  std::string fUID;
  const Ref<OpenCalls> fCalls = Make<OpenCalls>();
};

}  // namespace beacon
