#include "beacon/social/SocialRequests.h"

#include "base/RNG.h"
#include "beacon/BeaconClient_Social.h"
#include "core/SystemCore.h"
#include "platform/Runtime.h"
#include "ui/FullScreenManager.h"

namespace beacon {

using platform::Runtime;

constexpr int64_t kPollDelay = 60000;  // ms

void Request::Use() { BeaconClient::Social()->Requests->RegisterRequestHit(*this); }

// ---- Receiving

void SocialRequests::SoftInit() {
  if (BeaconClient::SN()->SupportsRequests()) GetOutstandingRequests();
}

void SocialRequests::GetOutstandingRequests() {
  Runtime::Current().clearTimeout(fPolling);
  fPolling =
      Runtime::Current().setTimeout(kPollDelay, WhileAlive(this, [this] { GetOutstandingRequests(); }));
  if (!BeaconClient::SESSION_ID()) return;
  BeaconClient::Ask("GetOutstandingRequestsApplicationLimited", {fLastId},
                    WhileAlive(this, [this](bool success, const Var& answer) {
                      if (!success) Log::Err("[BeaconClient] GetOutstandingRequests Failed");
                      if (const Bytes* bytes = std::get_if<Bytes>(&answer)) TakeRequests(*bytes);
                    }));
}

void SocialRequests::TakeRequests(const Bytes& answer) {
  Requests added;
  for (const Ref<Request>& request : base::BinaryHelper::ToRecords<Request>(answer)) {
    if (request->RequestId <= fLastId) continue;
    fLastId = request->RequestId;
    added.push_back(request);
  }
  if (added.empty()) return;
  fOutstanding.insert(fOutstanding.end(), added.begin(), added.end());
  OnRequestsAdded.dispatch(added);
  OnRequestsChanged.dispatch();
}

void SocialRequests::RegisterRequestHit(const Request& request) {
  const std::string guid = request.RequestGUID;
  const auto found = std::find_if(fOutstanding.begin(), fOutstanding.end(),
                                  [&](const Ref<Request>& one) { return one->RequestGUID == guid; });
  if (found == fOutstanding.end()) return;
  fOutstanding.erase(found);
  BeaconClient::Tell("LogRequestHit", {guid});
  OnRequestsChanged.dispatch();
}

// ---- Sending

void SocialRequests::SendUserRequestsTo(const SocialUserVector& to, const std::string& message,
                                        const Content& content, OnSent callback) {
  const size_t most = size_t(std::max(BeaconClient::SN()->RequestsBatchCount(), 1));
  for (size_t from = 0; from < to.size(); from += most) {
    const size_t end = std::min(from + most, to.size());
    fBatches.push_back({{to.begin() + from, to.begin() + end}, message, content, callback});
  }
  ShowDialog();
}

void SocialRequests::ShowDialog() {
  if (fBatches.empty()) return;
  const Batch batch = std::move(fBatches.back());
  fBatches.pop_back();
  if (!core::SystemCore::IsMobile()) ui::FullScreenManager::RemoveFullScreen();  // the page shows it
  std::vector<std::string> snuids;
  for (const Ref<SocialUser>& user : batch.to) snuids.push_back(user->Snuid);
  BeaconClient::SN()->SendUserRequestToSnuids(
      snuids, batch.message,
      WhileAlive(this, [this, batch](const std::optional<ISNConnector::SentRequest>& sent) {
        SocialUserVector reached;
        for (const std::string& snuid : sent ? sent->To : std::vector<std::string>()) {
          LogRequestWithSnuid(snuid, ERequestTypes::FB_USER_REQUEST, batch.content);
          const Ref<SocialUser> user = BeaconClient::Social()->Users->GetBySnuid(snuid);
          if (user) reached.push_back(user);
        }
        if (sent && batch.callback)
          Guard(Log::LEVEL_WARNING,
                "Failed to callback for SendUserRequestsTo, e=", [&] { batch.callback(reached); });
        ShowDialog();
      }));
}

void SocialRequests::LogRequestWithSnuid(const std::string& snuid, int requestType, const Content& content) {
  const Ref<ISNConnector>& network = BeaconClient::SN();
  const std::string prefix =
      network->UseSecondaryNetworkForRequests() ? std::to_string(network->SecondaryNetworkId()) + "|" : "";
  BeaconClient::Tell("LogRequestWithSnuid", {prefix + snuid, requestType, base::GUID::Create(), content.Group,
                                             content.Name ? Var(*content.Name) : Var(), content.DataInt,
                                             content.ExpiresInSeconds, content.UserData});
}

// ---- Who was asked today

void SocialRequests::LoadRequestRecipientsFor(const std::string& group,
                                              const std::optional<std::string>& name, int64_t dataInt,
                                              OnRecipients callback) {
  const std::string key = group + "-" + name.value_or("null") + "-" + std::to_string(dataInt);
  if (const auto known = fRecipients.Get(key)) return callback(*known);
  std::vector<OnRecipients>& waiting = fAskingForRecipients[key];
  waiting.push_back(std::move(callback));
  if (waiting.size() > 1) return;
  BeaconClient::Ask(
      "GetRequestRecipientsSentTodayByGroup", {group, name ? Var(*name) : Var(), dataInt},
      WhileAlive(this, [this, key](bool, const Var& answer) {
        std::vector<int64_t> recipients;
        const Bytes* bytes = std::get_if<Bytes>(&answer);
        const bool isRead = bytes && Guard(Log::LEVEL_WARNING, "Failed to read who was asked today, e=", [&] {
                              recipients = base::BinaryHelper::ToList<int64_t>(*bytes);
                            });
        if (isRead) fRecipients.Set(key, recipients);
        const auto asked = fAskingForRecipients.extract(key);
        for (const OnRecipients& waits : asked.mapped())
          Guard(Log::LEVEL_WARNING,
                "Failed to callback for HandleRequestRecipientsFor (1), error=", [&] { waits(recipients); });
      }));
}

}  // namespace beacon
