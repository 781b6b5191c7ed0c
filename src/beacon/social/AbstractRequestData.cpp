#include "beacon/social/AbstractRequestData.h"

#include "beacon/BeaconClient_Social.h"

namespace beacon {

std::map<std::string, std::function<Ref<AbstractRequestData>()>>& AbstractRequestData::Kinds() {
  struct Kinds : std::map<std::string, std::function<Ref<AbstractRequestData>()>> {};
  return Context::Of<Kinds>();
}

std::string AbstractRequestData::StripPrefix(const std::string& group) {
  const bool hasPrefix = group.starts_with(REQUEST_PREFIX) || group.starts_with(RESPONSE_PREFIX);
  return hasPrefix ? group.substr(REQUEST_PREFIX.size()) : group;
}

void AbstractRequestData::Construct() {
  const Ref<SocialUser>& self = BeaconClient::Social()->Users->Self();
  if (!self) return;
  FromName = self->ShortNameF();
  FromSnuid = self->SnuidNumeric();
}

Ref<SocialUser> AbstractRequestData::From() const {
  return BeaconClient::Social()->Users->GetBySnuid(std::to_string(FromSnuid));
}

Bytes AbstractRequestData::GetBytes() const {
  Writer out;
  out.AddString(FromName);
  out.AddLong(FromSnuid);
  Write(out);
  return out.GetBytes();
}

Ref<AbstractRequestData> AbstractRequestData::CreateFromRequest(const Ref<Request>& request) {
  const auto kind = Kinds().find(StripPrefix(request->MetricGroup));
  if (kind == Kinds().end()) return nullptr;
  const Ref<AbstractRequestData> data = kind->second();
  const Bytes bytes = request->UserData.value_or(Bytes());
  Reader in(bytes);
  data->FromName = in.GetString().value_or("");
  data->FromSnuid = in.GetLong().value_or(0);
  data->Read(in);
  data->RequestRef = request;
  return data;
}

void AbstractRequestData::SendTo(const SocialUserVector& users, const std::optional<std::string>& name,
                                 int64_t dataInt, SocialRequests::OnSent callback,
                                 int32_t expirationSeconds) {
  BeaconClient::Social()->Requests->SendUserRequestsTo(users, SNText(),
                                                       {.Group = Group(),
                                                        .Name = name,
                                                        .DataInt = dataInt,
                                                        .UserData = GetBytes(),
                                                        .ExpiresInSeconds = expirationSeconds},
                                                       std::move(callback));
}

void AbstractRequestData::SendInternalResponse(bool registerUsed) {
  if (!RequestRef) return Log::Warn("Failed to AbstractRequestData.SendInternalResponse, e=nobody has asked");
  const auto sender = std::pair(FromName, FromSnuid);
  AbstractRequestData::Construct();  // now the player speaks
  BeaconClient::Social()->Requests->LogRequestWithSnuid(
      std::to_string(sender.second), ERequestTypes::INTERNAL,
      {.Group = RESPONSE_PREFIX + StripPrefix(RequestRef->MetricGroup),
       .Name = RequestRef->MetricName,
       .DataInt = RequestRef->DataInt,
       .UserData = GetBytes()});
  if (registerUsed) SetUsed();
  std::tie(FromName, FromSnuid) = sender;
}

void AbstractRequestData::SetUsed() {
  if (!RequestRef) return Log::Err("Failed to register request as hit, Request reference is null");
  RequestRef->Use();
}

}  // namespace beacon
