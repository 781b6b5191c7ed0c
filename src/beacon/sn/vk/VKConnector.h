// VK around the game: its page shows what the player decides, its interface for programs tells the rest.
#pragma once

#include "beacon/BeaconClient.h"
#include "beacon/sn/FrameConnector.h"

namespace beacon {

class VKConnector : public FrameConnector {
 public:
  static Ref<VKConnector> Instance() { return As<VKConnector>(BeaconClient::SN()); }  // null elsewhere
  void Construct() override;

  int NetworkId() const override { return Network::VKONTAKTE; }
  int RequestsBatchCount() const override { return 1; }
  void SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                               OnSent callback) override;  // the first gets it
  void RequestPermission(const std::string& permissions, OnPermission callback) override;
  void RequestPostPhotoPermission(OnPermission callback) override;

  void RequestPayment(int64_t orderId, int32_t amount, const Ref<OrderDetail>& details,
                      const Ref<PaymentData>& payment, OnOutcome callback) override;
  bool SupportsOrderCancelCallback() const override { return true; }
  std::optional<CurrencyData> UserPreferredCurrency() const override { return OwnCurrency("VKs"); }

  // Advertisers' offers, which VK rewards with an order.
  void GetActiveOffers(std::function<void(bool hasOffers)> callback);
  void ShowOffers();

 protected:
  const Words& Speech() const override;
  void AskForFriends(OpenCalls::Answer callback) override;
  void AskForPeople(const std::vector<std::string>& uids, OpenCalls::Answer callback) override;
  void AskForUpload(std::function<void(const Upload&)> callback) override;
  Bag FileNames() const override { return {{"name", "file1"}, {"fileName", "file1.jpg"}}; }
  void FinishUpload(const Upload& upload, const Var& answer, OnPhoto callback) override;

 private:
  void Ask(const std::string& method, Bag parameters, OpenCalls::Answer callback);  // gets the "response"
  void FindAlbum(std::function<void(const std::string& id)> callback);              // "" without one

  std::string fAccessToken, fAlbumId;
};

}  // namespace beacon
