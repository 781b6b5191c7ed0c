#include "larch/data/Task.h"

#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "core/SystemCore.h"
#include "larch/data/Available.h"
#include "platform/data/Package.h"

namespace larch {

using core::SystemCore;

std::string Objective::Text(std::string_view which) const {
  return base::Lang("db.objectives-" + std::to_string(Id) + std::string(which));
}

std::string Objective::IconUrl() const {
  const std::string folder = SystemCore::CDNUrl() + "!q/!o/", ending = "." + platform::Package::ENDING;
  const std::string icon = base::Strings::Format("{0:0000}30", Id);
  const auto localised = base::LocalizationManager::GetGfxId;
  if (SystemCore::IsMobile()) return folder + localised("objectives-atlas") + ending + "|" + icon;
  return folder + (Id == EXPAND ? localised(icon) : icon) + ending;
}

const std::vector<Ref<Collection>>& Collection::Available() { return AvailableNow<Collection>(); }
std::string Collection::Name() const { return base::Lang("db.collections-" + std::to_string(Id) + "-name"); }
std::vector<Ref<Unit>> Collection::Units() const {
  std::vector<Ref<Unit>> units;
  for (const int id : UnitIds) units.push_back(Unit::Get(id));
  return units;
}

}  // namespace larch
