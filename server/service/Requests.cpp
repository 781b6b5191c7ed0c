#include "server/service/Requests.h"

#include "server/Rows.h"

namespace server {

using base::BitVector;
using beacon::Request_DTO;
using beacon::Session;

constexpr int64_t kDay = 24 * 60 * 60 * 1000;

void Requests::Offer(Gateway& gateway) {
  gateway.Add("Beacon.Service.Srv.", {
                                         Remote("LogRequest", this, &Requests::Send),
                                         Remote("LogRequestWithSnuid", this, &Requests::Send),
                                         Remote("LogRequestHit", this, &Requests::LogRequestHit),
                                         Remote("GetOutstandingRequestsApplicationLimited", this,
                                                &Requests::GetOutstandingRequestsApplicationLimited),
                                         Remote("GetRequestRecipientsSentTodayByGroup", this,
                                                &Requests::GetRequestRecipientsSentTodayByGroup),
                                     });
}

// The receiving client thanks the player whom the payload names, so that must be the sender.
bool Requests::IsHonest(const Session& sender, const std::optional<Bytes>& payload) const try {
  if (!payload || payload->empty()) return true;
  BitVector::Reader in(*payload);
  in.GetString();
  const int64_t named = in.GetLong().value_or(0);
  if (named == 0) return true;
  for (Query row(fDatabase, "SELECT network, uid FROM identity WHERE user = ?", sender.UserId); row.Next();)
    if (Identity{int(row.Whole(0)), row.Text(1)}.Number().value_or(-1) == named) return true;
  return false;
} catch (const std::out_of_range&) {
  return false;
}

Requests::Receiver Requests::Find(const Var& to, const Session& sender) const {
  if (const int64_t* user = std::get_if<int64_t>(&to))
    return {{sender.NetworkId, fPeople.UidOf(*user, sender.NetworkId).value_or("")}, *user};
  Identity identity{sender.NetworkId, Argument<std::string>::From(to)};
  if (const size_t bar = identity.uid.find('|'); bar != std::string::npos)
    identity = {LeadingInt(identity.uid), identity.uid.substr(bar + 1)};
  return {identity, fPeople.Find(identity)};
}

void Requests::Send(int64_t session, const Var& to, int type, const std::string& guid,
                    const std::string& group, const OptionalText& name, int64_t data,
                    int64_t expiresInSeconds, const std::optional<Bytes>& payload) {
  const Ref<Session> sender = fPeople.Caller(session);
  fJournal.Tell("to", to);
  fJournal.Tell("group", group);
  if (!IsHonest(*sender, payload)) {
    fJournal.Tell("dropped", "it names another sender");
    return;
  }
  const Receiver receiver = Find(to, *sender);
  // Sent again, because its answer was lost.
  if (Query(fDatabase, "SELECT id FROM request WHERE session = ? AND guid = ? AND user = ? AND uid = ?",
            session, guid, receiver.user, receiver.uid)
          .Next())
    return;
  const Ref<Request_DTO> request = Make<Request_DTO>();
  request->SessionId = session;
  request->ToUserId = receiver.user;
  request->RequestTypeId = type;
  request->RequestGUID = guid;
  request->Datetime = fClock.Now();
  request->MetricGroup = group;
  request->MetricName = name;
  request->DataInt = data;
  if (expiresInSeconds >= 0)
    request->ExpirationDatetime = Date{request->Datetime.ms + 1000 * expiresInSeconds};
  request->UserData = payload;
  SaveRow(fDatabase, "request", *request, receiver.network, receiver.uid);
}

Bytes Requests::GetOutstandingRequestsApplicationLimited(int64_t session, int64_t after) {
  const Ref<Session> caller = fPeople.Caller(session);
  fNeighbours.Help(caller->UserId, caller->ApplicationId);
  fNeighbours.AskForHelp(*caller);
  return base::BinaryHelper::FromRecords(
      FindAll<Request_DTO>(fDatabase,
                           "SELECT request.* FROM request JOIN session ON request.session = session.id "
                           "WHERE request.user = ? AND session.app = ? AND request.id > ? AND NOT is_used "
                           "AND (expires IS NULL OR expires > ?) ORDER BY request.id",
                           caller->UserId, caller->ApplicationId, after, fClock.Now().ms));
}

void Requests::LogRequestHit(int64_t session, const std::string& guid) {
  const int64_t user = fPeople.Caller(session)->UserId;
  fJournal.Tell("guid", guid);
  fDatabase.Run("UPDATE request SET is_used = 1 WHERE user = ? AND guid = ?", user, guid);
}

Bytes Requests::GetRequestRecipientsSentTodayByGroup(int64_t session, const std::string& group,
                                                     const OptionalText& name, int64_t data) {
  const int64_t user = fPeople.Caller(session)->UserId;
  std::vector<int64_t> recipients;
  for (Query row(
           fDatabase,
           "SELECT DISTINCT request.network, uid FROM request JOIN session ON request.session = session.id "
           "WHERE session.user = ? AND time >= ? AND metric_group = ? AND COALESCE(name, '') = ? "
           "AND ? IN (-1, data)",
           user, fClock.Now().ms / kDay * kDay, group, name.value_or(""), data);
       row.Next();)
    if (const auto uid = Identity{int(row.Whole(0)), row.Text(1)}.Number()) recipients.push_back(*uid);
  return base::BinaryHelper::FromList(recipients);
}

}  // namespace server
