#include "server/service/Neighbours.h"

#include <algorithm>
#include <random>

#include "server/Rows.h"
#include "server/service/Characters.h"
#include "server/service/NeighbourWorld.h"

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

constexpr int64_t kMinute = 60000, kTimeToHelp = 20000;

static bool IsPets(int app) { return app >= 7; }

void Neighbours::MoveIn(int network, int app) {
  if (beacon::Network::IsMobile(network)) return;  // a device alone has no friends
  for (const Character& who : kCharacters) {
    const Identity identity{network, who.uid};
    fPeople.Describe({identity, 0, who.name, who.surname, who.isMale,
                      std::string(IsPets(app) ? "/cdn/hm" : "/cdn/mv") + "/!w/!i/!v/neighbour-" +
                          std::string(who.face) + ".png"});
    if (!who.Plays()) continue;
    int64_t user = fPeople.Find(identity);
    if (!user) fPeople.Join(user = fPeople.Add(), identity);
    fPeople.LastSession(user, app);
    Settle(user, app, who.xp, uint32_t(who.xp));
    PromiseHelp(user, "", kTimeToHelp);
  }
}

void Neighbours::Settle(int64_t user, int app, int xp, uint32_t seed) {
  const NeighbourWorld world(xp, seed, fClock.Now());
  const auto save = [&](int kind, int id, int type, int index, const auto& add) {
    BitVector::Writer out;
    add(out);
    fObjects.Save({app, user, kind, id}, out.GetBytes(), {kind, type, index});
  };
  save(Types::SINGLE, 11, EDataType::INT, 0, [&](auto& out) { out.AddInt(xp); });
  save(Types::LIST, 12, EDataType::INT, 0, [&](auto& out) { out.AddList(world.land); });
  save(Types::HASH, 11, EDataType::BYTEARRAY, EDataType::INT, [&](auto& out) { out.AddHash(world.objects); });
  save(Types::HASH, 15, EDataType::BYTEARRAY, EDataType::INT, [&](auto& out) { out.AddHash(world.pets); });
  fObjects.SavePlayer(app, user, {.status = Player::NORMAL});
}

void Neighbours::AskForHelp(const Session& player) {
  constexpr int kPetMarket = 37;
  for (const Character& who : kCharacters) {
    const int64_t user = who.Plays() ? fPeople.Find({player.NetworkId, who.uid}) : 0;
    if (!user) continue;
    // The wait begins when the player comes, and again after each question.
    Query last(
        fDatabase,
        "SELECT COALESCE(MAX(time), (SELECT since FROM user WHERE id = ?1)), COALESCE(MIN(is_used), 1), "
        "COUNT(*) FROM request JOIN session ON request.session = session.id "
        "WHERE request.user = ?1 AND session.user = ?2 AND app = ?3 AND type = ?4",
        player.UserId, user, player.ApplicationId, kAsk);
    last.Next();
    const bool isAnswered = last.Whole(1) != 0, isBuilding = last.Whole(2) % 2 == 0;
    if (!isAnswered || fClock.Now().ms - last.Whole(0) < who.asksEvery * kMinute) continue;
    const Ref<Session> from = fPeople.LastSession(user, player.ApplicationId);
    if (isBuilding)
      Send(*from, player.UserId, "ask-building-help", kPetMarket, {1});
    else
      Send(*from, player.UserId, "ask-petmarket-help", 0, {fClock.Now()});
    return;  // one at a time
  }
}

std::vector<Neighbours::Race> Neighbours::RacesOn(int category, const Session& player) const {
  constexpr int kMap = 1000, kPlaces[] = {1, 1, 2, 3, 5};
  const int level = category - kMap;
  std::vector<Race> races;
  for (const Character& who : kCharacters) {
    const int64_t user = level > 0 && level <= who.races ? fPeople.Find({player.NetworkId, who.uid}) : 0;
    if (!user) continue;
    std::mt19937 random(uint32_t(user) * 1000 + uint32_t(level));
    const int score = (500 + int(random() % 3000) + int(random() % 4) * 100) * kPlaces[random() % 5];
    BitVector::Writer pet;
    pet.AddInt(1, 6);
    pet.AddInt(1 + int(random() % 5));
    pet.AddInt(std::min(1 + level / 5 + int(random() % 3), 30), 6);
    pet.AddInt(0, 6);
    races.push_back({user, score, pet.GetBytes()});
  }
  return races;
}

}  // namespace server
