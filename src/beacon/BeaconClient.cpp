#include "beacon/BeaconClient.h"

#include "beacon/BeaconClient_Payments.h"
#include "beacon/ServiceSession.h"
#include "core/Config.h"

namespace beacon {

using base::BinaryHelper;
using core::Config;

static ServiceSession& S() { return ServiceSession::Current(); }

static Var OrNull(const std::optional<std::string>& text) { return text ? Var(*text) : Var(); }
static const Bytes& BytesOf(const Var& answer) {  // empty when there are none
  static const Bytes kNone;
  const Bytes* bytes = std::get_if<Bytes>(&answer);
  return bytes ? *bytes : kNone;
}

// ---- The session

void BeaconClient::Start(const Options& options) { S().Start(options); }
void BeaconClient::InitRS(const std::string& gatewayUrl) { S().Connect(gatewayUrl); }
Signal<const std::string&, double>& BeaconClient::InitEvent() { return S().InitEvent; }
Signal<const Ref<ISNConnector>&, const Ref<IPaymentGateway>&>& BeaconClient::OnSNInit() {
  return S().OnSNInit;
}
Signal<>& BeaconClient::OnInitialized() { return S().OnInitialized; }
Signal<const std::string&, const std::function<void()>&>& BeaconClient::OnTrouble() { return S().OnTrouble; }
bool BeaconClient::IsInitialized() { return S().isInitialized; }
bool BeaconClient::IsOnlineInit() { return S().hasBeenOnline; }
void BeaconClient::SetOnSNPreInit(PreInit hook) { S().onPreInit = std::move(hook); }

const std::optional<int64_t>& BeaconClient::SESSION_ID() { return S().sessionId; }
const std::optional<int64_t>& BeaconClient::USER_ID() { return S().userId; }
const Ref<Session>& BeaconClient::SESSION() { return S().session; }
int BeaconClient::NetworkId() { return S().networkId; }

const Ref<ISNConnector>& BeaconClient::SN() { return S().connector; }
const Ref<IPaymentGateway>& BeaconClient::PaymentGateway() { return S().gateway; }
const Ref<BeaconClient_Variables>& BeaconClient::Variables() { return S().variables; }
const Ref<BeaconClient_Payments>& BeaconClient::Payments() { return S().payments; }
const Ref<BeaconClient_Leaderboards>& BeaconClient::Leaderboards() { return S().leaderboards; }
const Ref<BeaconClient_Social>& BeaconClient::Social() { return S().social; }

Signal<const SNUsers&>& BeaconClient::OnConnections() { return S().OnConnections; }
std::optional<SNUsers> BeaconClient::Connections() {
  return HasConnections() ? std::optional(SN()->NetworkFriends()) : std::nullopt;
}
void BeaconClient::GetConnections(std::function<void(const SNUsers&)> callback) {
  SN()->RequestNetworkFriends([callback](const SNUsers& friends) {
    if (callback) callback(friends);
    OnConnections().dispatch(friends);
  });
}

void BeaconClient::GetApplicationInfo(std::function<void(const Ref<Application>&)> callback) {
  S().Send("GetApplicationInfo", {Config::Instance()->GetInt(Config::BEACON, "application_id")},
           [callback](bool, const Var& answer) {
             if (BytesOf(answer).empty())
               Log::Warn("Failed to retrieve application info");
             else
               S().application = Make<Application>(BytesOf(answer));
             callback(S().application);
           });
}

// ---- Calls

void BeaconClient::WhenOnline(std::function<void()> call) { S().WhenOnline(std::move(call)); }

void BeaconClient::Tell(const std::string& method, const Vars& arguments, Heard heard) {
  constexpr int64_t kDay = 24 * 60 * 60 * 1000;  // what is refused again and again disturbs less and less
  const auto tell = [method, heard = std::move(heard)](const Var& answer) {
    if (heard) Guard(Log::LEVEL_WARNING, "Failed to go on after " + method + ", e=", [&] { heard(answer); });
  };
  S().Insist({method, arguments, kDay, tell});
}
void BeaconClient::Learn(const std::string& method, const Vars& arguments, Heard take) {
  constexpr int64_t kMinute = 60000;
  S().Insist({method, arguments, kMinute, std::move(take)});
}
void BeaconClient::Ask(const std::string& method, const Vars& arguments, Answer callback) {
  S().Ask(method, arguments, std::move(callback));
}

// ---- What happens in the game

void BeaconClient::LogEvent(const Event& event) {
  Tell("LogEvent", {event.Type, event.Group, OrNull(event.Name), OrNull(event.DataX), OrNull(event.DataY),
                    event.X, event.Y, event.LinkedEventId});
}

void BeaconClient::UpdateUserData(const std::map<int32_t, int32_t>& numbers,
                                  const std::map<int32_t, std::string>& texts) {
  const auto orNull = [](const auto& map) { return map.empty() ? Var() : Var(BinaryHelper::FromMap(map)); };
  Tell("UpdateUser", {orNull(numbers), orNull(texts)});
}

void BeaconClient::UpdateNetworkUserDetails(const SNUser& user, int networkId,
                                            const std::optional<std::string>& email) {
  Tell("UpdateNetworkUserDetails", {networkId, nullptr, user.FirstName, user.LastName, OrNull(email), "",
                                    user.IsMale, OrNull(user.PictureUrl), nullptr});
}

// ---- Posts

void BeaconClient::LogShare(int shareType, const BeaconPostTracking& post) {
  Tell("LogShare", {shareType, post.MessageGUID, post.Group, OrNull(post.Name), post.DataInt, post.MaxHits,
                    post.ExpiresInSeconds, post.UserData});
}

void BeaconClient::LogShareHit(const std::string& postGuid, Heard heard) {
  Tell("LogShareHit", {postGuid}, std::move(heard));
}

void BeaconClient::GetShareByGUID(const std::string& guid, std::function<void(const Ref<Share>&)> callback) {
  Ask("GetShareByGUID", {guid}, [guid, callback](bool, const Var& answer) {
    const Ref<Share> share = Make<Share>(BytesOf(answer));
    if (share->PostGUID.empty()) share->PostGUID = guid;
    callback(share);
  });
}

bool BeaconClient::InitializedWithSocialFeature() { return S().hasSocialFeature; }
Signal<const Ref<Share>&>& BeaconClient::OnSocialFeature() { return S().OnSocialFeature; }
const std::string& BeaconClient::InitParam() { return S().initParam; }

}  // namespace beacon
