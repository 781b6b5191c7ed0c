#include "beacon/social/SocialRequests.h"

#include "base/RNG.h"
#include "beacon/BeaconClient_Social.h"
#include "core/Await.h"
#include "core/SystemCore.h"
#include "platform/Runtime.h"
#include "ui/FullScreenManager.h"

namespace beacon {

using platform::Runtime;

constexpr int64_t kPollDelay = 60000;  // ms
constexpr int kPollsForAll = 10;

void Request::Use() { BeaconClient::Social()->Requests->RegisterRequestHit(*this); }

// ---- Receiving

void SocialRequests::SoftInit() {
  fPolls = 0;
  if (BeaconClient::SN()->SupportsRequests()) GetOutstandingRequests();
}

// Now and then for all of them: a number that was damaged on its way would hide what comes after it.
void SocialRequests::GetOutstandingRequests(OnAdded callback) {
  if (!callback) callback = [](const std::optional<Requests>&) {};
  Runtime::Current().clearTimeout(fPolling);
  fPolling =
      Runtime::Current().setTimeout(kPollDelay, WhileAlive(this, [this] { GetOutstandingRequests(); }));
  if (!BeaconClient::SESSION_ID()) return callback(std::nullopt);
  if (fPolls++ % kPollsForAll == 0) fLastId = 0;
  BeaconClient::Ask(
      "GetOutstandingRequestsApplicationLimited", {fLastId},
      WhileAlive(this, [this, callback](bool success, const Var& answer) {
        if (success)
          return callback(TakeRequests(base::BinaryHelper::RecordsIn<Request>(answer).value_or(Requests())));
        Log::Err("[BeaconClient] GetOutstandingRequests Failed");
        callback(std::nullopt);
      }));
}

SocialRequests::Requests SocialRequests::TakeRequests(const Requests& received) {
  Requests added;
  for (const Ref<Request>& request : received) {
    if (request->RequestGUID.empty()) continue;  // it wasn't read to the end
    fLastId = std::max(fLastId, request->RequestId);
    if (fSeen.insert(request->RequestGUID).second) added.push_back(request);
  }
  if (added.empty()) return added;
  fOutstanding.insert(fOutstanding.end(), added.begin(), added.end());
  OnRequestsAdded.dispatch(added);
  OnRequestsChanged.dispatch();
  return added;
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
  BeaconClient::SN()->SendUserRequestToSnuids(
      SocialUser::ToSnuidsList(batch.to), batch.message,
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

static void Send(const std::string& method, const Var& to, int requestType,
                 const SocialRequests::Content& content) {
  BeaconClient::Tell(method, {to, requestType, base::GUID::Create(), content.Group,
                              content.Name ? Var(*content.Name) : Var(), content.DataInt,
                              content.ExpiresInSeconds, content.UserData});
}

void SocialRequests::LogRequest(int64_t userId, int requestType, const Content& content) {
  Send("LogRequest", userId, requestType, content);
}
void SocialRequests::LogRequestWithSnuid(const std::string& snuid, int requestType, const Content& content) {
  const Ref<ISNConnector>& network = BeaconClient::SN();
  const std::string prefix =
      network->UseSecondaryNetworkForRequests() ? std::to_string(network->SecondaryNetworkId()) + "|" : "";
  Send("LogRequestWithSnuid", prefix + snuid, requestType, content);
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
  const std::function<void(const std::vector<int64_t>&)> tell =
      WhileAlive(this, [this, key](const std::vector<int64_t>& recipients) {
        for (const OnRecipients& waits : std::exchange(fAskingForRecipients[key], {}))
          Guard(Log::LEVEL_WARNING,
                "Failed to callback for HandleRequestRecipientsFor (1), error=", [&] { waits(recipients); });
      });
  // The player waits before an empty window. Without an answer nobody is left out.
  BeaconClient::Ask(
      "GetRequestRecipientsSentTodayByGroup", {group, name ? Var(*name) : Var(), dataInt},
      core::Await([tell] { tell({}); }, WhileAlive(this, [this, key, tell](bool, const Var& answer) {
                    std::vector<int64_t> recipients;
                    const Bytes* bytes = std::get_if<Bytes>(&answer);
                    const bool isRead =
                        bytes && Guard(Log::LEVEL_WARNING, "Failed to read who was asked today, e=", [&] {
                          recipients = base::BinaryHelper::ToList<int64_t>(*bytes);
                        });
                    if (isRead) fRecipients.Set(key, recipients);
                    tell(recipients);
                  })));
}

}  // namespace beacon
