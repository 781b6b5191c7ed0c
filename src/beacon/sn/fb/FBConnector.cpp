#include "beacon/sn/fb/FBConnector.h"

#include "base/RNG.h"
#include "beacon/BeaconClient_Payments.h"
#include "core/Config.h"
#include "platform/data/Json.h"
#include "platform/page/WebPage.h"

namespace beacon {

using base::GUID;
using core::Config;
using platform::WebPage;

constexpr Literal kVersion = "v2.1/", kDefaultPermission = "user_friends";

void FBConnector::Construct() {
  GraphConnector::Construct();
  const WebPage& page = WebPage::Current();
  if (!page.available()) return;
  OfferCallbacks();
  fUID = page.parameter("uid").value_or("");
  fAccessToken = page.parameter("accessToken").value_or("");
  CheckPermissions();
}

void FBConnector::Override(const std::string& uid, const Var& data) {
  fUID = uid;
  fAccessToken = TextOf(Field(data, "accessToken")).value_or("");
}

// ---- The page

static Var Parsed(const Var& text) {
  return IsNull(text) ? Var() : platform::ParseJson(ToText(text)).value_or(Var());
}

void FBConnector::OfferCallbacks() {
  Offer("FBUIResponse", [this](const Var& arguments) {  // result, method, call id
    const std::string method = ToText(Item(arguments, 1));
    const bool wasAwaited = fCalls->Take(ToText(Item(arguments, 2)), Parsed(Item(arguments, 0)));
    if (method == "apprequests") OnUserRequest.dispatch();
    if (!wasAwaited && (method == "pay" || method == "fbpromotion"))  // given up, and paid after all?
      BeaconClient::Payments()->DispatchOutStandingOrders(true);
  });
  Offer("FBDeleteRequest", [this](const Var& arguments) {
    fCalls->Take(ToText(Item(arguments, 1)), Parsed(Item(arguments, 0)));
    OnDeleteRequest.dispatch();
  });
  Offer("FBRequestPermission",
        [this](const Var& arguments) { fCalls->Take(ToText(Item(arguments, 1)), Item(arguments, 0)); });
  Offer("FBAuthResponseChange", [this](const Var& arguments) {
    const Var answer = Parsed(Item(arguments, 0)), uid = Field(answer, "userID");
    if (IsNull(uid)) return Log::Debug("Failed to update AuthResponse");
    Override(ToText(uid), answer);
    Log::Debug("[FBConnector] Updated AuthResponse UID=" + fUID);
  });
  Offer("FBOnShow", [this](const Var&) { OnFBShow.dispatch(); });
  Offer("FBOnHide", [this](const Var&) { OnFBHide.dispatch(); });
  WebPage::Current().addCallback("FBExportScreenshot", [weak = Weak<FBConnector>(RefTo(this))](const Vars&) {
    const Ref<FBConnector> self = weak.lock();
    return Var(self && self->ExportScreenshot ? self->ExportScreenshot() : "");
  });
}

void FBConnector::ShowDialog(Bag parameters, OpenCalls::Answer callback) {
  const std::string id = GUID::Create();
  fCalls->CallPage(id, Asked::PERSON, "FB_UI", {Make<Bag>(std::move(parameters)), id}, std::move(callback));
}

void FBConnector::SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                                          OnSent callback) {
  Bag parameters = {{"method", "apprequests"}, {"message", message}};
  if (!to.empty()) parameters.emplace_back("to", Joined(to));
  ShowDialog(parameters, [callback](const Var& answer) { callback(ReadSent(answer)); });
}

void FBConnector::DeleteRequest(const std::string& requestId, OpenCalls::Answer callback) {
  const std::string id = GUID::Create();
  fCalls->CallPage(id, Asked::MACHINE, "FB_DeleteRequest", {requestId, id}, std::move(callback));
}

bool FBConnector::LikesPage() const {
  Var status;
  Guard(Log::LEVEL_ERROR,
        "Failed to ask for the fan status, e=", [&] { status = WebPage::Current().call("GetFanStatus"); });
  return status == Var("1");
}

// ---- Permissions

// A refusal may come as a text, too.
static bool IsYes(const Var& answer) {
  const auto read = platform::ParseJson(ToText(answer));
  return Truthy(read ? *read : answer);
}

void FBConnector::RequestPermission(const std::string& permissions, OnPermission callback) {
  const std::string id = GUID::Create();
  fCalls->CallPage(id, Asked::PERSON, "FB_RequestPermission", {permissions, id},
                   [callback](const Var& answer) { callback(IsYes(answer)); });
}

void FBConnector::RequestPostPhotoPermission(OnPermission callback) {
  RequestPermission("publish_stream", std::move(callback));
}

void FBConnector::GetUserPermissions(std::function<void(const std::map<std::string, bool>&)> callback) {
  AskGraph("me/permissions", {}, [callback](const Var& answer) {
    std::map<std::string, bool> granted;
    for (const Var& entry : Records(Field(answer, "data")))
      granted[ToText(Field(entry, "permission"))] = Field(entry, "status") == Var("granted");
    callback(granted);
  });
}

void FBConnector::CheckPermissions() {
  GetUserPermissions(WhileAlive(this, [this](const std::map<std::string, bool>& granted) {
    const auto found = granted.find(std::string(kDefaultPermission));
    if (found != granted.end() && found->second) return;
    Log::Info("Need Permission=>" + kDefaultPermission);
    RequestPermission(kDefaultPermission, [](bool) { Log::Info("HandleOnDefaultPermissionsCb"); });
  }));
}

// ---- The graph

void FBConnector::Ask(const std::string& method, const std::string& path, Bag parameters,
                      OpenCalls::Answer callback) {
  std::string url = Config::Instance()->GetString(Config::FACEBOOK, "graph_url");
  if (!path.empty()) url += kVersion + (path.starts_with("me/") ? fUID + path.substr(2) : path);
  parameters.emplace_back("access_token", fAccessToken);
  fCalls->Load("[FBConnector] " + method + " " + path, url, parameters, method, std::move(callback));
}

void FBConnector::AskGraph(const std::string& path, const Bag& parameters, OpenCalls::Answer callback) {
  Ask("GET", path, parameters, std::move(callback));
}

void FBConnector::AskAboutPlayer(const std::string& field, OpenCalls::Answer callback) {
  AskGraph("me/", {{"fields", field}}, [=](const Var& answer) { callback(Field(answer, field)); });
}

void FBConnector::LoadThirdPartyId(std::function<void()> callback) {
  AskAboutPlayer("third_party_id", WhileAlive(this, [this, callback](const Var& id) {
                   if (!IsNull(id)) fThirdPartyId = TextOf(id);
                   callback();
                 }));
}

void FBConnector::RequestIsEligibleForPromotion(std::function<void(bool)> callback) {
  AskAboutPlayer("is_eligible_promo", [callback](const Var& answer) { callback(LooseEqual(answer, "1")); });
}

// ---- Posts

void FBConnector::PostPhoto(const Bytes& jpeg, const Ref<platform::Bitmap>&, const std::string& caption,
                            std::function<void(const std::optional<std::string>&)> callback) {
  if (jpeg.empty()) throw std::invalid_argument("Required image as ByteArray");
  Ask("POST", "me/photos", {{"source", jpeg}, {"message", caption}, {"fileName", "m.jpg"}, {"name", "m.jpg"}},
      [callback](const Var& answer) { callback(TextOf(Field(answer, "id"))); });
}

static void Add(Bag& fields, Literal name, const std::string& value) {
  if (!value.empty()) fields.emplace_back(name, value);
}

static Bag Described(const FBConnector::FeedPost& post) {
  Bag fields;
  if (post.Link.empty()) return fields;
  Add(fields, "link", post.Link);
  Add(fields, "picture", post.Picture);
  Add(fields, "name", post.Name);
  Add(fields, "caption", post.Caption);
  Add(fields, "description", post.Description);
  return fields;
}

static void Check(const FBConnector::FeedPost& post) {
  if (post.Message.empty() && post.Link.empty())
    throw std::invalid_argument("Post requires either message or linkUrl. None provided");
  if (post.ActionName.empty() != post.ActionLink.empty())
    throw std::invalid_argument("actionName and actionLink should both be present");
}

void FBConnector::Post(const std::string& messageGuid, const FeedPost& post, OpenCalls::Answer callback,
                       BeaconClient::BeaconPostTracking tracking, const std::string& toSnuid) {
  Check(post);
  Bag fields = Described(post);
  Add(fields, "message", post.Message);
  if (!post.ActionName.empty())
    fields.emplace_back(
        "actions", platform::WriteJson(Make<Bag>(Bag{{"name", post.ActionName}, {"link", post.ActionLink}})));
  tracking.MessageGUID = messageGuid;
  Ask("POST", toSnuid + "/feed", fields, WhileAlive(this, [=, this](const Var& answer) {
        if (callback) callback(answer);
        if (IsNull(answer)) return;
        OnPost.dispatch();
        BeaconClient::LogShare(EShareTypes::FB_FEED, tracking);
      }));
}

void FBConnector::ShowPost(const FeedPost& post, OpenCalls::Answer callback) {
  Check(post);
  Bag parameters = Described(post);
  parameters.emplace_back("method", "feed");
  ShowDialog(parameters, std::move(callback));
}

void FBConnector::PostOpenGraph(const std::string& objectName, const std::string& objectUrl,
                                const std::string& action, const std::string& nameSpace,
                                OpenCalls::Answer callback) {
  Ask("POST", "me/" + nameSpace + ":" + action, {{objectName, objectUrl}}, std::move(callback));
}

void FBConnector::SendAppRequest(const std::string& toSnuid, const std::string& message,
                                 const std::string& data, OpenCalls::Answer callback) {
  if (toSnuid.empty() || message.empty()) throw std::invalid_argument("message and to are required");
  Bag fields = {{"message", message}};
  Add(fields, "data", data);
  Ask("POST", toSnuid + "/apprequests", fields, WhileAlive(this, [this, callback](const Var& answer) {
        if (callback) callback(answer);
        if (!IsNull(answer)) OnAppRequest.dispatch();
      }));
}

void FBConnector::LikeObject(const std::string& objectId, OpenCalls::Answer callback) {
  Ask("POST", "me/" + objectId, {}, std::move(callback));
}

}  // namespace beacon
