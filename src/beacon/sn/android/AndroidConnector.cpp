#include "beacon/sn/android/AndroidConnector.h"

#include "base/RNG.h"
#include "base/text/Strings.h"
#include "core/Config.h"
#include "core/NetConnectivity.h"
#include "platform/data/LocalStore.h"
#include "platform/extension/Extensions.h"

namespace beacon {

using core::Config;
using platform::Scripted, platform::Sharing;

constexpr Literal kLogin = "login", kLogout = "logout", kPhoto = "me/photos", kDialog = "apprequests",
                  kRequestId = "clientRequestId", kUid = "uid";
constexpr size_t kDigits = 6;

// A phone that can keep nothing is a new player each time.
void AndroidConnector::Construct() {
  GraphConnector::Construct();
  fUID = fDeviceUID = platform::Device::Current().id().value_or(base::GUID::Create());
  fSharing = platform::Extensions::Current().sharing;
  if (!fSharing->isSupported()) return Log::Info("[AndroidConnector] Sharing is not supported");
  fSharing->create();
  if (!fSharing->supportsFacebook()) return;
  Keep(fSharing->onLogin.add(
      [this](Scripted::Outcome outcome) { fCalls->Take(kLogin, outcome == Scripted::Outcome::OK); }));
  Keep(fSharing->onLoggedOut.add([this] { fCalls->Take(kLogout, true); }));
  Keep(fSharing->onAnswer.add([this](const Sharing::GraphAnswer& answer) { HandleAnswer(answer); }));
  Keep(fSharing->onDialog.add([this](const Sharing::DialogAnswer& answer) { HandleDialog(answer); }));
  fSharing->init(Config::Instance()->GetString(Config::FACEBOOK, "app_id"), "");
}

// ---- Who plays

// The id of the latest login, for a start at which Facebook doesn't answer. Without it the guest would play.
static platform::LocalStore Remembered() { return platform::LocalStore("facebook"); }

void AndroidConnector::SoftInit(std::function<void()> callback) {
  if (!IsFBAuthenticated() || fFBUID || !core::NetConnectivity::IsConnected()) return callback();
  AskGraph("me", {}, WhileAlive(this, [this, callback](const Var& profile) {
             fFBUID = TextOf(Field(profile, "id"));
             if (fFBUID)
               Remembered().set(kUid, *fFBUID);
             else
               fFBUID = TextOf(Remembered().get(kUid));
             fUID = fFBUID.value_or(fDeviceUID);
             callback();
           }));
}

void AndroidConnector::LoginFB(std::function<void()> callback) {
  if (!SupportsFB() || IsFBAuthenticated()) return SoftInit(std::move(callback));
  fCalls->Add(kLogin, Asked::PERSON, WhileAlive(this, [this, callback](const Var&) { SoftInit(callback); }));
  Remembered().set(kUid, nullptr);
  fSharing->login();
}

void AndroidConnector::LogoutFB(std::function<void(bool wasLoggedIn)> callback) {
  if (!IsFBAuthenticated()) return callback(false);
  fCalls->Add(kLogout, Asked::MACHINE, WhileAlive(this, [this, callback](const Var& isOut) {
                if (Truthy(isOut)) {
                  fFBUID.reset();
                  fUID = fDeviceUID;
                }
                callback(Truthy(isOut));
              }));
  fSharing->logout();
}

// ---- The graph

void AndroidConnector::AskGraph(const std::string& path, const Bag& parameters, OpenCalls::Answer callback) {
  if (!IsFBAuthenticated()) return callback(nullptr);
  const std::string id = base::Strings::Format("{0:000000}", ++fRequests);
  Bag all = parameters;
  all.emplace_back(kRequestId, id);
  fCalls->Add(id, Asked::MACHINE, std::move(callback));
  fSharing->graph(path, "GET", Make<Bag>(all));
}

// Photos have no number of their own.
void AndroidConnector::HandleAnswer(const Sharing::GraphAnswer& answer) {
  if (answer.error) Log::Warn("[AndroidConnector] Facebook refused " + answer.path);
  const size_t at = answer.query.find(kRequestId);
  const std::string id =
      at == std::string::npos ? answer.path : answer.query.substr(at).substr(kRequestId.size() + 1, kDigits);
  fCalls->Take(id, answer.error ? Var() : answer.data);
}

void AndroidConnector::PostPhoto(const Bytes&, const Ref<platform::Bitmap>& bitmap,
                                 const std::string& caption,
                                 std::function<void(const std::optional<std::string>&)> callback) {
  if (!bitmap) throw std::invalid_argument("Required image as Bitmap");
  if (!IsFBAuthenticated()) return callback(std::nullopt);
  fCalls->Add(kPhoto, Asked::TO_TAKE_A_FILE,
              [callback](const Var& photo) { callback(TextOf(Field(photo, "id"))); });
  fSharing->postPhoto(caption, bitmap);
}

// The phone asks for what it needs by itself.
void AndroidConnector::RequestPermission(const std::string&, OnPermission callback) {
  callback(IsFBAuthenticated());
}

// ---- Requests

void AndroidConnector::SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                                               OnSent callback) {
  if (!IsFBAuthenticated()) return callback(std::nullopt);
  fCalls->Add(kDialog, Asked::PERSON, [callback](const Var& answer) { callback(ReadSent(answer)); });
  fSharing->requestDialog(message, message, base::GUID::Create(), Joined(to));
}

void AndroidConnector::HandleDialog(const Sharing::DialogAnswer& answer) {
  fCalls->Take(answer.kind, answer.outcome == Scripted::Outcome::OK ? answer.data : Var());
}

}  // namespace beacon
