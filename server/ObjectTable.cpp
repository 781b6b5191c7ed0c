#include "server/ObjectTable.h"

namespace server {

std::optional<Player> ObjectTable::FindPlayer(int app, int64_t id) const {
  Query row(fDatabase, "SELECT status, session, sync, login FROM player WHERE app = ? AND id = ?", app, id);
  if (!row.Next()) return std::nullopt;
  return Player{int(row.Whole(0)), row.Whole(1), row.Whole(2), row.Whole(3)};
}

int ObjectTable::LastAppOf(int64_t player, int first, int last) const {
  Query row(fDatabase,
            "SELECT app FROM player WHERE id = ? AND app BETWEEN ? AND ? ORDER BY login DESC LIMIT 1", player,
            first, last);
  return row.Next() ? int(row.Whole(0)) : 0;
}

void ObjectTable::SavePlayer(int app, int64_t id, const Player& player) {
  fDatabase.Run("INSERT OR REPLACE INTO player VALUES(?, ?, ?, ?, ?, ?)", app, id, player.status,
                player.session, player.sync, player.login);
}

std::optional<Bytes> ObjectTable::Find(const ObjectId& id) const {
  Query row(fDatabase, "SELECT data FROM object WHERE app = ? AND player = ? AND kind = ? AND id = ?", id.app,
            id.player, id.kind, id.id);
  return row.Next() ? std::optional(row.Data(0)) : std::nullopt;
}

Types ObjectTable::TypesOf(const ObjectId& id) const {
  Query row(fDatabase,
            "SELECT value_type, index_type FROM object WHERE app = ? AND player = ? AND kind = ? AND id = ?",
            id.app, id.player, id.kind, id.id);
  return row.Next() ? Types{id.kind, int(row.Whole(0)), int(row.Whole(1))} : Types{id.kind};
}

void ObjectTable::Save(const ObjectId& id, const Bytes& value, Types types) {
  fDatabase.Run("INSERT OR REPLACE INTO object VALUES(?, ?, ?, ?, ?, ?, ?)", id.app, id.player, id.kind,
                id.id, types.value, types.index, value);
}

void ObjectTable::Remove(const ObjectId& id) {
  fDatabase.Run("DELETE FROM object WHERE app = ? AND player = ? AND kind = ? AND id = ?", id.app, id.player,
                id.kind, id.id);
}

}  // namespace server
