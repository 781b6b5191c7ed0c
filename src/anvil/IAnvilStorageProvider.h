// The copy of the player's objects on the device: with it the game starts and is played without network, and
// brings the server up to date afterwards.
#pragma once

#include "util/util.h"

namespace anvil {

using namespace util;

class IAnvilStorageProvider : public Object {
 public:
  // Whose copy it is. A copy that began without a player becomes the first one's; every other player gets
  // one of his own. Player 0 means whoever played last. Gives whether this is another copy than before.
  virtual bool UseFor(int64_t playerId) = 0;

  virtual std::vector<std::string> Ids() const = 0;  // "o12" …, in the order of first writing
  virtual std::optional<Bytes> Get(const std::string& storageId) const = 0;
  // `inSync`: the server has the same value.
  virtual void Set(const std::string& storageId, const std::optional<Bytes>& value, bool inSync) = 0;
  // From now on each value is old until the server's has come. Old ones serve for play without network; a
  // change of one makes the copy disagree with the server.
  virtual void MarkAllOld() = 0;
  virtual bool IsOld(const std::string& storageId) const = 0;

  virtual bool InSync() const = 0;  // nothing has changed here since the server's last word
  virtual void SetInSync(bool value) = 0;
  virtual int AccountStatus() const = 0;  // -1 when none was ever stored
  virtual void SetAccountStatus(int status) = 0;
  virtual int64_t LastOnlineSessionId() const = 0;  // of the last login that agreed with the copy
  virtual void SetLastOnlineSessionId(int64_t id) = 0;

  // While suspended nothing changes: here and the server hold two versions, and the player chooses.
  virtual void Suspend() = 0;
  virtual void Resume() = 0;

  Bytes OfflinePlayerInitData;  // what a player begins with who starts without network
};

}  // namespace anvil
