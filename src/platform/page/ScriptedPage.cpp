#include "platform/page/ScriptedPage.h"

#include <algorithm>
#include <sstream>

#include "platform/Device.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"

namespace platform {

using Outcome = ScriptedPage::Outcome;
using Calls = std::vector<ScriptedPage::Call>;

static Var Members(Bag members) { return Make<Bag>(std::move(members)); }
static Var Json(const Var& value) { return WriteJson(value); }

// The one callback of a whole network: (call id, method, status, data, error).
static Calls CallBack(const Var& callId, Literal method, Outcome outcome, const Var& data) {
  const bool isOk = outcome == Outcome::OK;
  const Literal status = isOk ? "ok" : outcome == Outcome::CANCEL ? "cancel" : "error";
  return {{"OK_CB",
           {callId, std::string(method), std::string(status), isOk ? data : Var(),
            isOk ? Var() : Var("refused")}}};
}

static Var Receivers(const Var& joined) {  // "200,300"
  const Ref<Vars> receivers = Make<Vars>();
  std::istringstream list(IsNull(joined) ? "" : ToText(joined));
  for (std::string uid; std::getline(list, uid, ',');) receivers->push_back(uid);
  return receivers;
}

static Calls Dialog(const Vars& arguments, Outcome outcome) {
  const Var request = arguments.at(0);
  const std::string method = ToText(Field(request, "method"));
  Var result;
  if (method == "pay" || method == "fbpromotion") {
    const Var order = Field(request, "request_id");
    if (outcome == Outcome::CANCEL)
      result = Members({{"error_code", "1383010"}, {"error_message", "cancelled"}});
    else
      result = Members({{"payment_id", "payment-" + ToText(order)},
                        {"status", outcome == Outcome::OK ? "completed" : "failed"},
                        {"request_id", order},
                        {"quantity", Field(request, "quantity")},
                        {"signed_request", "signed"}});
  } else if (outcome == Outcome::OK) {
    result = Members({{"request", "request-1"}, {"to", Receivers(Field(request, "to"))}});
  }
  return {{"FBUIResponse", {IsNull(result) ? result : Json(result), method, arguments.at(1)}}};
}

static Calls Order(const Vars& arguments, Outcome outcome) {
  if (outcome == Outcome::CANCEL) return {{"VK_OnOrderCancel", {}}};
  if (outcome == Outcome::FAIL) return {{"VK_OnOrderFail", {1}}};
  return {{"VK_OnOrderSuccess", {"vk-" + ToText(arguments.at(0))}}};
}

static Calls Offer(const ScriptedPage& page, Outcome outcome) {
  if (page.offers.empty()) return {};
  const Vars offer = {page.offers.front()};
  if (outcome != Outcome::OK) return {{"onCampaignOpen", offer}, {"onCampaignClose", offer}};
  return {{"onCampaignOpen", offer}, {"onCampaignCompleted", offer}, {"onCampaignClose", offer}};
}

static Var PeopleOf(const ScriptedPage& page, const Var& ids) {
  const Ref<Vars> found = Make<Vars>();
  for (const Var& person : page.people)
    for (size_t i = 0; !IsNull(Item(ids, i)); ++i)
      if (Item(ids, i) == Field(person, "uid")) found->push_back(person);
  return found;
}

// What each function gives back at once, and what the page calls later.
struct ScriptedPage::Function {
  Literal name;
  Calls (*answer)(const ScriptedPage& page, const Vars& arguments, Outcome outcome) = nullptr;
  Literal result = "";
};

const ScriptedPage::Function ScriptedPage::kFunctions[] = {
    {"eval"},  // script texts are skipped: what they define stands here
    {"registerEventListeners"},
    {"allowBrowserScroll"},
    {"InitBeacon"},
    {"SC_DepositAmount"},
    {"GetFanStatus", nullptr, "1"},
    {"VK_ShowOffers"},
    {"OK_CommitUploadPhoto"},
    {"InitBrandConnect",
     [](const ScriptedPage& page, const Vars&, Outcome) {
       return page.offers.empty() ? Calls{{"onCampaignsDone", {}}}
                                  : Calls{{"onCampaignsReady", {Make<Vars>(page.offers)}}};
     }},
    {"BrandConnectShowOffer",
     [](const ScriptedPage& page, const Vars&, Outcome how) { return Offer(page, how); }},
    {"FB_UI", [](const ScriptedPage&, const Vars& a, Outcome how) { return Dialog(a, how); }},
    {"FB_DeleteRequest",
     [](const ScriptedPage&, const Vars& a, Outcome how) {
       return Calls{{"FBDeleteRequest", {how == Outcome::OK ? Var("true") : Var(), a.at(1)}}};
     }},
    {"FB_RequestPermission",
     [](const ScriptedPage&, const Vars& a, Outcome how) {
       return Calls{{"FBRequestPermission", {how == Outcome::OK, a.at(1)}}};
     }},
    {"VK_ShowRequest",
     [](const ScriptedPage&, const Vars&, Outcome how) {
       const Literal names[] = {"VK_OnRequestSuccess", "VK_OnRequestCancel", "VK_OnRequestFail"};
       return Calls{{names[int(how)], {}}};
     }},
    {"VK_ShowPayment", [](const ScriptedPage&, const Vars& a, Outcome how) { return Order(a, how); }},
    {"OK_GetFriends",
     [](const ScriptedPage& page, const Vars& a, Outcome how) {
       return CallBack(a.at(0), "friends.get", how, Json(Make<Vars>(page.people)));
     }},
    {"OK_GetUserInfo",
     [](const ScriptedPage& page, const Vars& a, Outcome how) {
       return CallBack(a.at(0), "users.getInfo", how, Json(PeopleOf(page, a.at(1))));
     }},
    {"OK_ShowNotification",
     [](const ScriptedPage&, const Vars& a, Outcome how) {
       std::string recipients = ToText(a.at(1));
       std::replace(recipients.begin(), recipients.end(), ';', ',');
       return CallBack(a.at(0), "showNotification", how, recipients);
     }},
    {"OK_ShowPayment",
     [](const ScriptedPage&, const Vars& a, Outcome how) {  // JSON in a JSON text
       return CallBack(a.at(0), "showPayment", how, Json(Json(Members({{"amount", a.at(4)}}))));
     }},
    {"OK_RequestPermission", [](const ScriptedPage&, const Vars& a,
                                Outcome how) { return CallBack(a.at(0), "showPermissions", how, {}); }},
    {"OK_BeginPostPhoto",
     [](const ScriptedPage& page, const Vars&, Outcome how) {
       const Var* url = Find(page.parameterValues, "upload_url");
       const Var data =
           Members({{"upload_url", url ? *url : Var()}, {"photo_ids", Make<Vars>(Vars{"photo-1"})}});
       return CallBack("", "photosV2.getUploadUrl", how, Json(data));
     }},
};

// A network numbers its people. The machine's own id is the same for good, where it can keep one.
static std::string PlayerHere() {
  const bool canKeep = !Files::Current().storage().path("").empty();
  const std::string id = canKeep ? Device::Current().id().value_or("") : "";
  return std::to_string(1 + std::strtoull(id.substr(0, 12).c_str(), nullptr, 16));
}

ScriptedPage::ScriptedPage()
    : parameterValues{{"uid", PlayerHere()}, {"accessToken", "the-players-own-token"}} {}

Var ScriptedPage::call(const std::string& name, const Vars& arguments) {
  calls.push_back({name, arguments});
  const auto function = std::find_if(std::begin(kFunctions), std::end(kFunctions),
                                     [&](const Function& f) { return f.name == name; });
  if (function == std::end(kFunctions)) throw std::runtime_error("the page has no function " + name);
  if (function->answer)
    Reply(name, [answers = function->answer(*this, arguments, HowTo(name).outcome)](Outcome) {
      for (const Call& answer : answers) WebPage::Current().receive(answer.name, answer.arguments);
    });
  return function->result.empty() ? Var() : Var(std::string(function->result));
}

}  // namespace platform
