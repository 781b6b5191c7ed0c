#include "beacon/sn/ok/OKConnector.h"

#include <sstream>

#include "base/RNG.h"
#include "base/text/LocalizationManager.h"
#include "beacon/BeaconClient_Payments.h"
#include "platform/data/Json.h"
#include "platform/page/WebPage.h"

namespace beacon {

using base::GUID;
using base::Lang;

constexpr Literal kRequest = "send-request", kPermission = "show-permissions",
                  kUpload = "photosV2.getUploadUrl", kPayment = "showPayment",
                  kPersonFields = "uid,pic_1,first_name,last_name,gender";

// What the page calls back with: (call id, method, status, data, error).
static Var MethodOf(const Var& answer) { return Item(answer, 1); }
static bool IsOk(const Var& answer) { return Item(answer, 2) == Var("ok"); }
static std::string DataOf(const Var& answer) { return TextOf(Item(answer, 3)).value_or(""); }
static Var JsonOf(const Var& answer) {
  return IsOk(answer) ? platform::ParseJson(DataOf(answer)).value_or(Var()) : Var();
}

void OKConnector::Construct() {
  FrameConnector::Construct();
  fUID = ReadUid("logged_user_id");
  Offer("OK_CB", [this](const Var& answer) { HandleAnswer(answer); });
}

void OKConnector::HandleAnswer(const Var& answer) {
  Log::Info("[OKConnector] Callback method=" + ToText(MethodOf(answer)) +
            " status=" + ToText(Item(answer, 2)) + " length=" + std::to_string(DataOf(answer).size()));
  if (MethodOf(answer) == Var(kPayment)) {
    if (!EndPayment(answer) && IsOk(answer))  // given up, and paid after all
      BeaconClient::Payments()->DispatchOutStandingOrders(true);
  } else if (MethodOf(answer) == Var(kUpload)) {
    fCalls->Take(kUpload, answer);  // asked for without an id
  } else {
    fCalls->Take(ToText(Item(answer, 0)), answer);
  }
}

// ---- People

const SocialConnector::Words& OKConnector::Speech() const {
  static constexpr Words kWords = {"uid", "gender", "male", "pic_1"};
  return kWords;
}

void OKConnector::AskForFriends(OpenCalls::Answer callback) {
  const std::string id = GUID::Create();
  fCalls->CallPage(id, Asked::MACHINE, "OK_GetFriends", {id},
                   [callback](const Var& answer) { callback(JsonOf(answer)); });
}

void OKConnector::AskForPeople(const std::vector<std::string>& uids, OpenCalls::Answer callback) {
  const std::string id = GUID::Create();
  fCalls->CallPage(id, Asked::MACHINE, "OK_GetUserInfo", {id, ToVar(uids), std::string(kPersonFields)},
                   [callback](const Var& answer) { callback(JsonOf(answer)); });
}

static std::vector<std::string> Receivers(std::string list) {
  std::erase(list, '"');
  std::istringstream in(list);
  std::vector<std::string> uids;
  for (std::string uid; std::getline(in, uid, ',');) uids.push_back(uid);
  return uids;
}

void OKConnector::SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                                          OnSent callback) {
  fCalls->CallPage(
      kRequest, Asked::PERSON, "OK_ShowNotification", {std::string(kRequest), Joined(to, ';'), message, ""},
      [callback](const Var& answer) {
        callback(IsOk(answer) ? std::optional(SentRequest{"0", Receivers(DataOf(answer))}) : std::nullopt);
      });
}

void OKConnector::RequestPermission(const std::string& permissions, OnPermission callback) {
  fCalls->CallPage(kPermission, Asked::PERSON, "OK_RequestPermission",
                   {std::string(kPermission), permissions},
                   [callback](const Var& answer) { callback(IsOk(answer)); });
}

void OKConnector::RequestPostPhotoPermission(OnPermission callback) {
  RequestPermission("PHOTO_CONTENT", std::move(callback));
}

// ---- Photos

void OKConnector::AskForUpload(std::function<void(const Upload&)> callback) {
  fCalls->CallPage(kUpload, Asked::MACHINE, "OK_BeginPostPhoto", {1}, [callback](const Var& answer) {
    const Var upload = JsonOf(answer);
    callback({TextOf(Field(upload, "upload_url")).value_or(""),
              TextOf(Item(Field(upload, "photo_ids"), 0)).value_or("")});
  });
}

void OKConnector::FinishUpload(const Upload&, const Var& answer, OnPhoto callback) {
  const Var photos = Field(answer, "photos");
  const Ref<Bag>* uploaded = std::get_if<Ref<Bag>>(&photos);
  if (!uploaded || (*uploaded)->empty()) return callback(std::nullopt);
  const auto& [id, photo] = (*uploaded)->front();
  platform::WebPage::Current().call("OK_CommitUploadPhoto", {id, Field(photo, "token")});
  callback(id);
}

// ---- Money

static IPaymentGateway::Outcome Failed(const Var& answer) {
  return {.Status = EOrderStatus::GATEWAY_FAILED,
          .ErrorCode = "STATUS-UNKNOWN e=" + ToText(Item(answer, 4)) + " d=" + DataOf(answer)};
}

// The page puts its record into a text, and that into JSON.
static double AmountIn(const Var& answer) {
  const Var record = platform::ParseJson(ToText(JsonOf(answer))).value_or(Var());
  return LeadingReal(ToText(Field(record, "amount")));
}

void OKConnector::RequestPayment(int64_t orderId, int32_t, const Ref<OrderDetail>&,
                                 const Ref<PaymentData>& payment, OnOutcome callback) {
  const int32_t price = payment->LocalCurrencyAmount;  // in hundredths
  const Ref<Product> product = BeaconClient::Payments()->GetProduct(payment->ProductId);
  const std::string name = product ? Lang("resource-" + product->Name) : "",
                    description = product ? Lang("resource-" + product->Description) : "",
                    order = platform::WriteJson(Make<Bag>(Bag{{"beaconOrderId", orderId}}));
  ShowPayment(
      "OK_ShowPayment", {"show-payment", name, description, orderId, price / 100.0, order},
      [price](const Var& answer) {
        const bool isPaid = IsOk(answer) && RoundHalfUp(100 * AmountIn(answer)) == price;
        return isPaid ? Outcome{.Status = EOrderStatus::GATEWAY_SETTLED} : Failed(answer);
      },
      callback);
}

}  // namespace beacon
