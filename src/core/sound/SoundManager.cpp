#include "core/sound/SoundManager.h"

#include "core/SystemCore.h"

namespace core {

bool SoundManager::AddExternalSound(const std::string& type, const std::string& url,
                                    const std::string& name) {
  Ref<SoundItem>& item = fItems[name];
  if (item) return false;
  item = Make<SoundItem>(name, type, SystemCore::ConvertUrl(url));
  item->SetMuted(IsSoundTypeMuted(type));
  return true;
}

void SoundManager::RemoveSound(const std::string& name) {
  const Ref<SoundItem> item = GetSoundItem(name);
  fItems.erase(name);
  if (item) item->dispose();
}

Ref<SoundItem> SoundManager::GetSoundItem(const std::string& name) const {
  const auto found = fItems.find(name);
  return found == fItems.end() ? nullptr : found->second;
}

Ref<SoundItem> SoundManager::PlaySound(const std::string& name, double volume, int startTime, int loops) {
  const Ref<SoundItem> item = GetSoundItem(name);
  if (item)
    item->Play(volume, startTime, loops);
  else
    Log::Warn("There is no sound " + name);
  return item;
}

bool SoundManager::IsSoundTypeMuted(const std::string& type) const {
  const auto found = fMuted.find(type);
  return found != fMuted.end() && found->second;
}

void SoundManager::SetMuted(const std::string& type, bool muted) {
  for (const std::string& each : {std::string(MUSIC), std::string(FX)})
    if (type == each || type == ALL) fMuted[each] = muted;
  for (const auto& [name, item] : fItems)
    if (type == item->Type() || type == ALL) item->SetMuted(muted);
}

}  // namespace core
