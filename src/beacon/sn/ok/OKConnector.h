// Odnoklassniki around the game: everything goes through its page, which answers by a single callback.
#pragma once

#include "beacon/data/Codes.h"
#include "beacon/sn/FrameConnector.h"

namespace beacon {

class OKConnector : public FrameConnector {
 public:
  void Construct() override;

  int NetworkId() const override { return Network::ODNOKLASSNIKI; }
  int RequestsBatchCount() const override { return 20; }
  void SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                               OnSent callback) override;
  void RequestPermission(const std::string& permissions, OnPermission callback) override;
  void RequestPostPhotoPermission(OnPermission callback) override;

  void RequestPayment(int64_t orderId, int32_t amount, const Ref<OrderDetail>& details,
                      const Ref<PaymentData>& payment, OnOutcome callback) override;
  bool SupportsOrderCancelCallback() const override { return false; }
  std::optional<CurrencyData> UserPreferredCurrency() const override { return OwnCurrency("OKs"); }

 protected:
  const Words& Speech() const override;
  void AskForFriends(OpenCalls::Answer callback) override;
  void AskForPeople(const std::vector<std::string>& uids, OpenCalls::Answer callback) override;
  void AskForUpload(std::function<void(const Upload&)> callback) override;
  Bag FileNames() const override { return {{"name", "image"}, {"fileName", "m.jpg"}}; }
  void FinishUpload(const Upload& upload, const Var& answer, OnPhoto callback) override;

 private:
  void HandleAnswer(const Var& arguments);
};

}  // namespace beacon
