// The offline copy in the device's local stores, which survive a killed program.
#pragma once

#include "anvil/IAnvilStorageProvider.h"
#include "platform/data/LocalStore.h"

namespace anvil {

class AnvilLocalStorageProvider : public IAnvilStorageProvider {
 public:
  void Construct() override;
  bool UseFor(int64_t playerId) override;

  std::vector<std::string> Ids() const override;
  std::optional<Bytes> Get(const std::string& storageId) const override;
  void Set(const std::string& storageId, const std::optional<Bytes>& value, bool inSync) override;
  void MarkAllOld() override;
  bool IsOld(const std::string& storageId) const override;

  bool InSync() const override { return Truthy(Store(IN_SYNC).get("inSync")); }
  void SetInSync(bool value) override;
  int AccountStatus() const override;
  void SetAccountStatus(int status) override;
  int64_t LastOnlineSessionId() const override;
  void SetLastOnlineSessionId(int64_t id) override;
  void Suspend() override { fIsSuspended = true; }
  void Resume() override { fIsSuspended = false; }

 private:
  static constexpr Literal GENERIC = "anvil-generic", IDS = "storage-ids-list", IN_SYNC = "in-sync",
                           ACCOUNT_STATUS = "account-status";
  platform::LocalStore Store(std::string_view name) const {
    return platform::LocalStore(fPrefix + std::string(name));
  }
  void Choose(int64_t playerId);
  std::vector<std::string> List(std::string_view field) const;
  void SetList(std::string_view field, const std::vector<std::string>& ids);

  std::string fPrefix;  // of the stores of every player but the first
  bool fIsSuspended = false;
};

}  // namespace anvil
