#include "larch/racerules/Booster.h"

#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "larch/racerules/RaceStorage.h"
#include "larch/records/CResource.h"
#include "larch/records/ContentUrl.h"

namespace larch {

using base::Lang, base::Strings, core::SystemCore;

namespace {

struct Statics {
  std::vector<Ref<Booster>> all;
  Statics() {
    for (int id = Booster::SMALL_ROCKET; id <= Booster::LARGE_SLINGSHOT; id++)
      all.push_back(Make<Booster>(id));
  }
};

CResourceItem Gems(int amount) { return {CResource::CASH, -amount}; }

}  // namespace

const std::vector<Ref<Booster>>& Booster::All() { return Context::Of<Statics>().all; }
Ref<Booster> Booster::Get(int id) {
  return id >= 1 && id <= int(All().size()) ? All()[size_t(id - 1)] : nullptr;
}

std::string Booster::Title() const { return Lang("booster-name-" + std::to_string(Id)); }
std::string Booster::Description() const { return Lang("booster-desc-" + std::to_string(Id)) + "."; }
int Booster::Owned() const { return RaceStorage::Instance()->GetBoostersOwned(Id); }
bool Booster::Use() const { return RaceStorage::Instance()->UseBooster(Id); }

std::optional<CResourceItem> Booster::GetCost(int amount) const {
  if (amount == FEW) return Gems(IsLarge() ? 9 : 6);
  if (amount == MANY) return Gems(IsLarge() ? 39 : 25);
  return std::nullopt;
}
Booster::Pack Booster::PackOf(bool isLarge) {
  return isLarge ? Pack{{LARGE_ROCKET, LARGE_SLINGSHOT, LARGE_WING_BOOTS}, Gems(99)}
                 : Pack{{SMALL_ROCKET, SMALL_SLINGSHOT, SMALL_WING_BOOTS}, Gems(59)};
}

std::string Booster::GraphicId(int size) const { return Strings::Format("{0:0000}{1:00}", Id, size); }
std::string Booster::IconId(const std::string& graphicId) { return SystemCore::IsMobile() ? graphicId : ""; }
std::string Booster::IconUrl(const std::string& graphicId) {
  return ContentUrl("!i/!rb/" + (SystemCore::IsMobile() ? "race-booster-icons" : graphicId));
}
std::string Booster::GetRaceAtlasUrl(bool forLargePet) const {
  return Strings::Format("booster-{0:00}-{1:00}", Id, int(forLargePet));
}

}  // namespace larch
