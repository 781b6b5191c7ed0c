// A network that shows the game in a frame of its own page. Such networks sell for a currency of their own,
// and take photos at an address that they name.
#pragma once

#include "beacon/payments/IPaymentGateway.h"
#include "beacon/sn/SocialConnector.h"

namespace beacon {

class FrameConnector : public SocialConnector, public IPaymentGateway {
 public:
  void SoftInit(std::function<void()> callback) override { callback(); }

  using OnPhoto = std::function<void(const std::optional<std::string>& photoId)>;
  void BeginPostPhoto() override;
  void PostPhoto(const Bytes& jpeg, const Ref<platform::Bitmap>& bitmap, const std::string& caption,
                 OnPhoto callback) override;

 protected:
  struct Upload {
    std::string Url;  // "" when the network names none
    std::string Id;   // of the album or of the photo to come
  };
  virtual void AskForUpload(std::function<void(const Upload&)> callback) = 0;
  virtual Bag FileNames() const = 0;  // "name" and "fileName"
  // The photo has arrived there; the network wants to hear what it was told then.
  virtual void FinishUpload(const Upload& upload, const Var& answer, OnPhoto callback) = 0;

  static std::string ReadUid(const std::string& parameter);  // of the page
  // One payment at a time. The answer is the outcome's status, or null when the page doesn't tell how it
  // ended.
  void ShowPayment(const std::string& function, const Vars& arguments,
                   std::function<Outcome(const Var& answer)> read, OnOutcome callback);
  bool EndPayment(const Var& answer);  // whether there was one

  static CurrencyData OwnCurrency(const std::string& name);

 private:
  void SendPhoto(const Upload& upload, const Bytes& jpeg, OnPhoto callback);
  bool fHasGivenUp = false;
  std::optional<Upload> fUpload;  // prepared for the next photo
};

}  // namespace beacon
