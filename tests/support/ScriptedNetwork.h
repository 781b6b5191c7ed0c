// A social network that does as it is told: the test says who the player is, whom they know, and what
// becomes of requests and payments.
#pragma once

#include "beacon/payments/PaymentData.h"
#include "beacon/sn/Networks.h"

class ScriptedNetwork : public beacon::ISNConnector, public beacon::IPaymentGateway {
 public:
  explicit ScriptedNetwork(std::string uid, int network = beacon::Network::FACEBOOK)
      : uid(std::move(uid)), network(network) {}

  std::string uid;
  int network;
  beacon::SNUsers friends, people;  // people: strangers whom the network can describe
  bool isSocial = true;
  int batch = 40;

  struct Dialog {
    std::vector<std::string> to;
    std::string message;
    OnSent callback;
  };
  std::vector<Dialog> dialogs;
  std::vector<util::Bytes> photos;
  std::optional<std::string> photoId = "photo";
  bool takesPhotos = true;
  struct Payment {
    int64_t order;
    int32_t amount;
    util::Ref<beacon::PaymentData> data;
    OnOutcome callback;
  };
  std::vector<Payment> payments;
  bool tellsCancels = true;
  std::optional<beacon::CurrencyData> currency;

  int NetworkId() const override { return network; }
  std::string UID() const override { return uid; }
  void Override(const std::string& other, const util::Var&) override { uid = other; }
  void SoftInit(std::function<void()> callback) override { callback(); }

  void RequestNetworkFriends(std::function<void(const beacon::SNUsers&)> callback) override {
    SetNetworkFriends(friends);
    if (callback) callback(friends);
  }
  void RequestUserInfo(const std::vector<std::string>& uids,
                       std::function<void(const beacon::SNUsers&)> callback) override {
    beacon::SNUsers found;
    for (const beacon::SNUsers& known : {friends, people})
      for (const util::Ref<beacon::SNUser>& user : known)
        if (std::find(uids.begin(), uids.end(), user->SNUID) != uids.end()) found.push_back(user);
    for (const util::Ref<beacon::SNUser>& user : found) Remember(user);
    callback(found);
  }

  int RequestsBatchCount() const override { return batch; }
  void SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                               OnSent callback) override {
    dialogs.push_back({to, message, std::move(callback)});
  }
  void Send() {  // the player agrees to the latest dialog
    const Dialog dialog = dialogs.back();
    dialog.callback(SentRequest{"request", dialog.to});
  }
  void PostPhoto(const util::Bytes& jpeg, const util::Ref<platform::Bitmap>&, const std::string&,
                 std::function<void(const std::optional<std::string>&)> callback) override {
    photos.push_back(jpeg);
    callback(photoId);
  }
  void RequestPermission(const std::string&, OnPermission callback) override { callback(true); }
  void RequestPostPhotoPermission(OnPermission callback) override { callback(takesPhotos); }
  bool SupportsRecommendedList() const override { return network == beacon::Network::FACEBOOK; }

  void RequestPayment(int64_t order, int32_t amount, const util::Ref<beacon::OrderDetail>&,
                      const util::Ref<beacon::PaymentData>& data, OnOutcome callback) override {
    payments.push_back({order, amount, data, std::move(callback)});
  }
  bool SupportsOrderCancelCallback() const override { return tellsCancels; }
  std::optional<beacon::CurrencyData> UserPreferredCurrency() const override { return currency; }

 protected:
  bool IsSocial() const override { return isSocial; }
};
