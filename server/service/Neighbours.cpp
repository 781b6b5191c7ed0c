#include "server/service/Neighbours.h"

#include <algorithm>
#include <random>

#include "server/Rows.h"

namespace server {

using base::BitVector;
using base::EDataType;
using beacon::ERequestTypes;
using beacon::Request_DTO;
using beacon::Session;

// What is sent under each name: how, what answers it, and what its payload tells after the sender.
struct Group {
  Literal name;
  int type;
  Literal answer;
  struct {
    Literal name;
    int type;
  } told[3];
};
constexpr int kAsk = ERequestTypes::FB_USER_REQUEST, kAnswer = ERequestTypes::INTERNAL;
constexpr Group kGroups[] = {
    {"ask-building-help", kAsk, "provide-building-help", {{"key", EDataType::INT}}},
    {"ask-petmarket-help", kAsk, "provide-petmarket-help", {{"begin", EDataType::DATE}}},
    {"ask-offer-help", kAsk, "provide-offer-help", {{"item", EDataType::STRING}}},
    {"ask-quest-item-help", kAsk, "provide-offer-help", {{"item", EDataType::STRING}}},
    {"provide-building-help", kAnswer, "", {{"key", EDataType::INT}}},
    {"provide-petmarket-help", kAnswer, "", {{"begin", EDataType::DATE}}},
    {"provide-offer-help", kAnswer, "", {{"item", EDataType::STRING}}},
    {"admin-message",
     kAnswer,
     "",
     {{"message", EDataType::STRING}, {"uid", EDataType::STRING}, {"user", EDataType::LONG}}},
    {"m-invite", kAsk, "", {}},
};

static const Group& Find(std::string_view name) {
  const auto found = std::find_if(std::begin(kGroups), std::end(kGroups),
                                  [&](const Group& group) { return group.name == name; });
  if (found == std::end(kGroups)) throw std::invalid_argument("no such request: " + std::string(name));
  return *found;
}

void Neighbours::Send(const Session& from, int64_t to, const std::string& name, int64_t data,
                      const Vars& told) {
  const Group& group = Find(name);
  const Ref<Request_DTO> request = Make<Request_DTO>();
  request->SessionId = from.SessionId;
  request->ToUserId = to;
  request->RequestTypeId = group.type;
  request->Datetime = fClock.Now();
  request->MetricGroup = name;
  request->DataInt = data;
  if (!group.told[0].name.empty()) {
    BitVector::Writer payload;
    const Profile sender = fPeople.ProfileOf(from.UserId, from.NetworkId).value_or(Profile());
    payload.AddString(sender.firstName);
    payload.AddLong(sender.Number().value_or(0));
    for (size_t i = 0; i < told.size(); ++i) payload.Add(told[i], group.told[i].type);
    request->UserData = payload.GetBytes();
  }
  const int64_t id =
      SaveRow(fDatabase, "request", *request, from.NetworkId, fPeople.UidOf(to, from.NetworkId).value_or(""));
  fDatabase.Run("UPDATE request SET guid = 'neighbour-' || id WHERE id = ?", id);
}

void Neighbours::Ask(const Var& order, int app) {
  const std::string name = ToText(Field(order, "group"));
  Vars told;
  for (const auto& field : Find(name).told) {
    if (field.name.empty()) continue;
    const Var value = Field(order, field.name);
    told.push_back(field.type == EDataType::DATE ? Var(Date{ToInt64(ToNumber(value))}) : value);
  }
  Send(*fPeople.LastSession(ToInt64(ToNumber(Field(order, "from"))), app),
       ToInt64(ToNumber(Field(order, "to"))), name, ToInt64(ToNumber(Field(order, "data"))), told);
}

void Neighbours::PromiseHelp(int64_t user, const std::string& group, int64_t delayMs) {
  fDatabase.Run("INSERT OR REPLACE INTO helper VALUES(?, ?, ?)", user, group, delayMs);
}

void Neighbours::Help(int64_t player, int app) {
  for (const Ref<Request_DTO>& asked :
       FindAll<Request_DTO>(fDatabase,
                            "SELECT request.* FROM request JOIN session ON request.session = session.id "
                            "JOIN helper ON helper.user = request.user "
                            "AND helper.metric_group IN ('', request.metric_group) "
                            "WHERE session.user = ? AND app = ? AND NOT is_used AND time + delay <= ? "
                            "GROUP BY request.id",
                            player, app, fClock.Now().ms)) {
    fDatabase.Run("UPDATE request SET is_used = 1 WHERE id = ?", asked->RequestId);
    Guard(Log::LEVEL_WARNING, "A neighbour doesn't understand a request, e=", [&] {
      const Group& group = Find(asked->MetricGroup);
      if (group.answer.empty()) return;
      const Bytes payload = asked->UserData.value_or(Bytes());
      BitVector::Reader in(payload);
      in.GetString();
      in.GetLong();
      const Var told = in.Get<Var>(group.told[0].type).value_or(Var());
      const int64_t* key = std::get_if<int64_t>(&told);
      Send(*fPeople.LastSession(asked->ToUserId, app), player, group.answer, key ? *key : 0, {told});
    });
  }
}

struct Character {
  Literal uid, name, surname;
  bool isMale;
  Literal face;
  int xp;
};
constexpr Character kCharacters[] = {
    {"9000001", "Wilma", "Fernwood", false, "1f467", 400},
    {"9000002", "Otto", "Brook", true, "1f474", 2500},
    {"9000003", "Greta", "Hill", false, "1f469", 9000},
};
constexpr int64_t kTimeToHelp = 20000;

void Neighbours::MoveIn(int network, int app) {
  if (beacon::Network::IsMobile(network)) return;  // a device alone has no friends
  for (const Character& who : kCharacters) {
    const Identity identity{network, who.uid};
    int64_t user = fPeople.Find(identity);
    if (user && fObjects.FindPlayer(app, user)) continue;
    if (!user) fPeople.Join(user = fPeople.Add(), identity);
    fPeople.Describe({identity, user, who.name, who.surname, who.isMale,
                      "/cdn/hm/!w/!i/!v/neighbour-" + std::string(who.face) + ".png"});
    fPeople.LastSession(user, app);
    Settle(user, app, who.xp, uint32_t(who.xp));
    PromiseHelp(user, "", kTimeToHelp);
  }
}

// Two homes that fit into every first world, and who may live in them.
struct Home {
  int building, key, column, row;
  std::array<int, 4> pets;
};
constexpr Home kHomes[] = {{3, 1001, 30, 27, {5, 4, 158, 231}}, {1, 1002, 37, 27, {1, 105, 101, 104}}};

static Bytes WorldObject(const Home& home) {
  BitVector::Writer state, out;
  state.AddInt(1, 5);
  state.AddInt(7, 4);  // finished
  out.AddInt(3, 4);
  out.AddByte(home.column);
  out.AddByte(home.row);
  out.AddInt(home.building, 12);
  out.AddRecord(state);
  out.AddInt(0, 4);
  out.AddBool(false);
  return out.GetBytes();
}

static Bytes Pet(int kind, int home, Date now) {
  BitVector::Writer out;
  out.AddInt(2, 4);
  out.AddInt(kind, 10);
  out.AddShort(home);
  out.AddDate(now);
  out.AddInt(0);
  out.AddInt(0);
  return out.GetBytes();
}

void Neighbours::Settle(int64_t user, int app, int xp, uint32_t seed) {
  const bool isHollowmere = app >= 7;
  const auto start = fNewPlayerData.Find(isHollowmere ? "hm-init-world-objects" : "mv-init-world-objects");
  std::map<int32_t, Bytes> world, pets;
  if (start) world = BitVector::Reader(*start).GetHash<int32_t, Bytes>().value_or(std::map<int32_t, Bytes>());
  std::mt19937 random(seed);
  for (const Home& home : kHomes) {
    world[home.key] = WorldObject(home);
    for (int i = 1 + int(random() % 3); i > 0; --i)
      pets[int32_t(pets.size()) + 1] = Pet(home.pets[random() % home.pets.size()], home.key, fClock.Now());
  }
  const auto save = [&](int kind, int id, int type, int index, const auto& add) {
    BitVector::Writer out;
    add(out);
    fObjects.Save({app, user, kind, id}, out.GetBytes(), {kind, type, index});
  };
  save(Types::SINGLE, 11, EDataType::INT, 0, [&](auto& out) { out.AddInt(xp); });
  save(Types::LIST, 12, EDataType::INT, 0, [&](auto& out) { out.AddList(std::vector<int32_t>{4}); });
  save(Types::HASH, 11, EDataType::BYTEARRAY, EDataType::INT, [&](auto& out) { out.AddHash(world); });
  save(Types::HASH, 15, EDataType::BYTEARRAY, EDataType::INT, [&](auto& out) { out.AddHash(pets); });
  fObjects.SavePlayer(app, user, {.status = Player::NORMAL});
}

}  // namespace server
