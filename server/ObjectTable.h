// Players and their values, as the database keeps them.
#pragma once

#include "server/Database.h"
#include "server/StoredValue.h"

namespace server {

struct ObjectId {
  int app;
  int64_t player;  // 0: the server's own objects, one set for all players
  int kind, id;

  friend auto operator<=>(const ObjectId&, const ObjectId&) = default;
};

struct Player {
  static constexpr int NOT_EXISTS = 0, NORMAL = 1;
  int status = NOT_EXISTS;
  int64_t session = 1;  // one more at every login; a device that never heard of one counts from 0
  int64_t sync = 1;     // one more with every group of commands
  int64_t login = 0;    // when
};

class ObjectTable {
 public:
  explicit ObjectTable(Database& db) : fDatabase(db) {}

  std::optional<Player> FindPlayer(int app, int64_t id) const;
  void SavePlayer(int app, int64_t id, const Player& player);
  // In which of these applications the player was last, or 0.
  int LastAppOf(int64_t player, int first = 0, int last = INT32_MAX) const;

  std::optional<Bytes> Find(const ObjectId& id) const;
  Types TypesOf(const ObjectId& id) const;  // 0 where no command has told them yet
  void Save(const ObjectId& id, const Bytes& value, Types types = {});
  void Remove(const ObjectId& id);

 private:
  Database& fDatabase;
};

}  // namespace server
