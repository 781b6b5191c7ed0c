#include "server/LegacyServer.h"

namespace server {

using base::BitVector;
using base::EDataType;

constexpr int kXp = 11, kLand = 12, kWorldObjects = 11, kPets = 15, kObjectData = 20;

void LegacyServer::Offer(Gateway& gateway, std::string_view nameSpace) {
  gateway.Add(nameSpace, {
                             Remote("LoadPlayerWorld", this, &LegacyServer::LoadPlayerWorld),
                             Remote("LoadPlayersXP", this, &LegacyServer::LoadPlayersXP),
                             Remote("ClientLog", this, &LegacyServer::ClientLog),
                         });
}

Bytes LegacyServer::LoadPlayerWorld(int64_t self, int64_t player) {
  fJournal.Tell("player", self);
  fJournal.Tell("of", player);
  const int app = AppOf(self);
  const auto find = [&](int kind, int id) {
    return fObjects.Find({app, player, kind, id}).value_or(StoredValue::None());
  };
  if (!fObjects.Find({app, player, Types::HASH, kWorldObjects})) return StoredValue::None();
  BitVector::Writer out;
  out.AddLong(player);
  out.AddList(
      BitVector::Reader(find(Types::LIST, kLand)).GetList<int32_t>().value_or(std::vector<int32_t>()));
  for (const int id : {kWorldObjects, kPets, kObjectData}) {
    const Bytes hash = find(Types::HASH, id);
    out.AddHash(BitVector::Reader(hash).GetHash<int32_t, Bytes>().value_or(std::map<int32_t, Bytes>()));
  }
  return out.GetBytes();
}

Bytes LegacyServer::LoadPlayersXP(int64_t self, const Bytes& players) {
  fJournal.Tell("player", self);
  const int app = AppOf(self);
  std::map<int64_t, int32_t> xp;
  for (const int64_t player : BitVector::Reader(players).GetList<int64_t>().value_or(std::vector<int64_t>()))
    if (const auto stored = fObjects.Find({app, player, Types::SINGLE, kXp}))
      xp[player] = BitVector::Reader(*stored).GetInt().value_or(0);
  BitVector::Writer out;
  out.AddHash(xp);
  return out.GetBytes();
}

void LegacyServer::ClientLog(const std::string&, const Var& level, const std::string& message, const Var&) {
  fJournal.Tell("level", level);
  fJournal.Tell("text", message);
}

}  // namespace server
