#include "larch/shell/LarchCore.h"

#include "anvil/Core.h"
#include "base/text/LocalizationManager.h"
#include "beacon/AnvilClient.h"
#include "beacon/BeaconClient_Social.h"
#include "larch/data/EAnvilObjects.h"
#include "larch/data/IScreens.h"
#include "larch/data/PlayerResources.h"
#include "larch/shell/LarchRequirements.h"
#include "platform/data/Files.h"
#include "ui/popup/Dialog.h"
#include "ui/popup/Form.h"

namespace larch {

using anvil::Core, anvil::EAnvilType;
using base::Lang;
using core::Config;

constexpr int64_t kNextRead = 2000;  // ms

Bytes LarchCore::Embedded(const std::string& name) {
  const auto file = platform::Files::Current().embedded(Settings().Code + "/" + name);
  if (!file) throw std::runtime_error("there is no " + name + ": " + file.error);
  return *file;
}

void LarchCore::InitRequirements() { LarchRequirements::RegisterWindow<ui::Form>(); }
void LarchCore::InitLanguage() { base::LocalizationManager::RegisterLangBinary(Embedded("lang.bin")); }

// ---- The player's data

namespace {
class PlayerStore : public Object, public base::IInitializable {
 public:
  explicit PlayerStore(Core::Options options) : fOptions(std::move(options)) {}
  void Construct() override {
    Keep(Core::OnInit().addOnce([this] { DispatchInit(); }));
    Core::Init(fOptions);
  }

 private:
  const Core::Options fOptions;
};
}  // namespace

Ref<base::IInitializable> LarchCore::InitData() {
  Ref<anvil::AnvilLocalStorageProvider> copy;
  if (IsMobile()) {
    copy = Make<anvil::AnvilLocalStorageProvider>();
    copy->OfflinePlayerInitData = Embedded("newplayer.bin");
  }
  return Make<PlayerStore>(
      Core::Options{.ApplicationId = Config::Instance()->GetInt(Config::BEACON, "application_id"),
                    .PlayerId = beacon::BeaconClient::USER_ID().value(),
                    .Url = Config::Instance()->ApplicationRemotingUrl(),
                    .Client = Make<beacon::AnvilClient>(),
                    .PlayerInitData = Settings().PlayerInitData(),
                    .OfflineProvider = copy});
}

// ---- Friends

// Of each friend the game knows how experienced they are.
void LarchCore::BeforeInitSocial() {
  beacon::BeaconClient::Social()->Users->RegisterExternalData(
      beacon::SocialUser::BASIC_GAME_DATA,
      [](const std::string&, const std::vector<int64_t>& userIds, auto done) {
        const anvil::AnvilItemSpec experience = {EAnvilObjects::XP, base::EDataType::INT};
        Core::GetCrossPlayerData(userIds, {experience}, [=](const Core::PlayersItems& players) {
          beacon::SocialUsers::ExternalData found;
          for (const auto& [userId, items] : players)
            if (const auto item = items.find(experience.StorageId()); item != items.end())
              found[userId] = item->second;
          done(found);
        });
      });
}

// ---- Two games of one player

static int LevelOf(const Bytes& experience) {
  return PlayerResources::XPToLevel(base::BitVector::Reader(experience).GetInt().value_or(0));
}

void LarchCore::DataMismatch(const Resolver& withLocal, const Resolver& withServer) {
  Core::GetRaw(
      EAnvilType::OBJECT, EAnvilObjects::XP, WhileAlive(this, [=, this](bool success, const Bytes& atServer) {
        const auto again = WhileAlive(this, [=, this] { DataMismatch(withLocal, withServer); });
        if (!success) return void(platform::Runtime::Current().setTimeout(kNextRead, again));
        const std::optional<Bytes> here =
            Core::OfflineStorageProvider()->Get(EAnvilType::StorageId(EAnvilType::OBJECT, EAnvilObjects::XP));
        Screens().ShowDataMismatch(LevelOf(atServer), LevelOf(here.value_or(Bytes())), withServer, withLocal);
      }));
}

void LarchCore::RestartRequired(const std::string& reason) {
  const bool isMismatch = reason == Core::RESTART_REQUIRED_REASON_DATA_MISMATCH;
  if (!isMismatch) Log::Fatal("Restart Reason =" + reason + " is not handled");
  ui::Dialog::Show(
      {.Title = Lang("restart-lb") + " " + Lang("required-lb"),
       .Ok = Lang("restart-lb"),
       .Text = isMismatch ? "Server data does not match with local data.\nPlease restart to resolve it" : ""},
      WhileAlive(this, [this](ui::Dialog&, bool) { RestartApp(); }));
}

}  // namespace larch
