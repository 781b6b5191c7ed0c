#include "anvil/AnvilLocalStorageProvider.h"

namespace anvil {

using platform::LocalStore;

static int64_t Whole(const Var& value, int64_t otherwise = 0) {
  const int64_t* number = std::get_if<int64_t>(&value);
  return number ? *number : otherwise;
}

void AnvilLocalStorageProvider::Construct() { Choose(Whole(LocalStore(GENERIC).get("LastPlayerId"))); }

void AnvilLocalStorageProvider::Choose(int64_t playerId) {
  const int64_t first = Whole(LocalStore(GENERIC).get("PlayerId"));
  fPrefix = playerId == 0 || playerId == first ? "" : std::to_string(playerId) + "-";
}

bool AnvilLocalStorageProvider::UseFor(int64_t playerId) {
  if (playerId == 0) return false;
  LocalStore generic(GENERIC);
  if (IsNull(generic.get("PlayerId"))) generic.set("PlayerId", playerId);
  if (Whole(generic.get("LastPlayerId")) != playerId) generic.set("LastPlayerId", playerId);
  const std::string former = fPrefix;
  Choose(playerId);
  return fPrefix != former;
}

std::vector<std::string> AnvilLocalStorageProvider::List(std::string_view field) const {
  std::vector<std::string> ids;
  const Var stored = Store(IDS).get(field);
  if (const Ref<Vars>* list = std::get_if<Ref<Vars>>(&stored))
    for (const Var& id : **list) ids.push_back(ToText(id));
  return ids;
}
void AnvilLocalStorageProvider::SetList(std::string_view field, const std::vector<std::string>& ids) {
  Store(IDS).set(field, Make<Vars>(ids.begin(), ids.end()));
}

std::vector<std::string> AnvilLocalStorageProvider::Ids() const { return List("_ids"); }

std::optional<Bytes> AnvilLocalStorageProvider::Get(const std::string& storageId) const {
  const Var value = Store(storageId).get("bval");
  const Bytes* bytes = std::get_if<Bytes>(&value);
  return bytes ? std::optional(*bytes) : std::nullopt;
}

static bool Contains(const std::vector<std::string>& ids, const std::string& id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// What tells of a difference goes first: whoever is stopped in between uploads once too often, never once too
// seldom.
void AnvilLocalStorageProvider::Set(const std::string& storageId, const std::optional<Bytes>& value,
                                    bool inSync) {
  if (fIsSuspended) return;
  const bool isOld = IsOld(storageId);
  if (!inSync) SetInSync(false);
  if (!inSync && isOld) SetLastOnlineSessionId(0);
  if (std::vector<std::string> ids = Ids(); !Contains(ids, storageId)) {
    ids.push_back(storageId);
    SetList("_ids", ids);
  }
  Store(storageId).set("bval", value ? Var(*value) : Var());
  if (isOld) {
    std::vector<std::string> old = List("old");
    std::erase(old, storageId);
    SetList("old", old);
  }
  if (inSync) SetInSync(true);
}

void AnvilLocalStorageProvider::MarkAllOld() {
  if (!fIsSuspended) SetList("old", Ids());
}
bool AnvilLocalStorageProvider::IsOld(const std::string& storageId) const {
  return Contains(List("old"), storageId);
}

void AnvilLocalStorageProvider::SetInSync(bool value) {
  if (!fIsSuspended && InSync() != value) Store(IN_SYNC).set("inSync", value);
}

int AnvilLocalStorageProvider::AccountStatus() const {
  return int(Whole(Store(ACCOUNT_STATUS).get("account_status"), -1));
}
void AnvilLocalStorageProvider::SetAccountStatus(int status) {
  if (!fIsSuspended && AccountStatus() != status) Store(ACCOUNT_STATUS).set("account_status", status);
}

int64_t AnvilLocalStorageProvider::LastOnlineSessionId() const {
  return Whole(Store(GENERIC).get("LastOnlineSessionId"));
}
void AnvilLocalStorageProvider::SetLastOnlineSessionId(int64_t id) {
  if (!fIsSuspended) Store(GENERIC).set("LastOnlineSessionId", id);
}

}  // namespace anvil
