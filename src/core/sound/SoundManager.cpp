#include "core/sound/SoundManager.h"

#include <algorithm>

#include "core/SystemCore.h"

namespace core {

bool SoundManager::AddExternalSound(const std::string& type, const std::string& url,
                                    const std::string& name) {
  return !GetSoundItem(name) && Add(Make<SoundItem>(name, type, SystemCore::ConvertUrl(url)));
}
bool SoundManager::AddLibrarySound(const std::string& type, const Bytes& file, const std::string& name) {
  return !GetSoundItem(name) && AddPreloadedSound(type, Make<platform::Sound>(file), name);
}
bool SoundManager::AddPreloadedSound(const std::string& type, const Ref<platform::Sound>& sound,
                                     const std::string& name) {
  return !GetSoundItem(name) && Add(Make<SoundItem>(name, type, sound));
}

bool SoundManager::Add(const Ref<SoundItem>& item) {
  item->SetMuted(IsSoundTypeMuted(item->Type()));
  item->Keep(item->OnComplete.add([this](SoundItem& it) { OnSoundPlayComplete.dispatch(it); }));
  item->Keep(item->OnFadeComplete.add([this](SoundItem& it) { OnFadeComplete.dispatch(it); }));
  item->Keep(item->OnLoadError.add([this](SoundItem& it) { OnSoundLoadError.dispatch(it); }));
  item->Keep(item->OnLoadComplete.add(
      [this](SoundItem& it) { OnSoundLoadComplete.dispatch(it, it.Duration() * 0.001); }));
  fItems.push_back(item);
  OnSoundItemAdded.dispatch(*item);
  return true;
}

void SoundManager::RemoveSound(const std::string& name) {
  const Ref<SoundItem> item = GetSoundItem(name);
  std::erase(fItems, item);
  std::erase(fPausedByAll, item);
  if (item) item->dispose();
}
void SoundManager::RemoveAllSounds() {
  while (!fItems.empty()) RemoveSound(std::string(fItems.back()->Name()));
}

Ref<SoundItem> SoundManager::GetSoundItem(const std::string& name) const {
  const auto found = std::find_if(fItems.begin(), fItems.end(),
                                  [&](const Ref<SoundItem>& item) { return item->Name() == name; });
  return found == fItems.end() ? nullptr : *found;
}

void SoundManager::With(const std::string& name, const std::function<void(SoundItem&)>& act) const {
  const Ref<SoundItem> item = GetSoundItem(name);
  if (item)
    act(*item);
  else
    Log::Warn("There is no sound " + name);
}

Ref<SoundItem> SoundManager::PlaySound(const std::string& name, double volume, int startTime, int loops) {
  With(name, [&](SoundItem& item) { item.Play(volume, startTime, loops); });
  return GetSoundItem(name);
}
void SoundManager::PauseSound(const std::string& name) {
  With(name, [](SoundItem& item) { item.Pause(); });
}
void SoundManager::StopSound(const std::string& name) {
  With(name, [](SoundItem& item) { item.Stop(); });
}
void SoundManager::FadeSound(const std::string& name, double volume, double seconds, bool stopOnComplete) {
  With(name, [&](SoundItem& item) { item.Fade(volume, seconds, stopOnComplete); });
}

void SoundManager::SetSoundVolume(const std::string& name, double volume) {
  With(name, [&](SoundItem& item) { item.SetVolume(volume); });
}

void SoundManager::HaltAll(void (SoundItem::*halt)()) {
  for (const Ref<SoundItem>& item : fItems) {
    if (item->IsPaused()) continue;
    ((*item).*halt)();
    fPausedByAll.push_back(item);
  }
}
bool SoundManager::IsSoundPausedByAll(const std::string& name) const {
  return std::count(fPausedByAll.begin(), fPausedByAll.end(), GetSoundItem(name)) > 0;
}
void SoundManager::PlayAllSounds(bool onlyPausedByAll) {
  const std::vector<Ref<SoundItem>> paused = std::exchange(fPausedByAll, {});
  for (const Ref<SoundItem>& item : onlyPausedByAll ? paused : std::vector(fItems))
    item->Play(item->Volume());
}

bool SoundManager::IsSoundTypeMuted(const std::string& type) const {
  const auto found = fMuted.find(type);
  return found != fMuted.end() && found->second;
}

void SoundManager::SetMuted(const std::string& type, bool muted) {
  for (const std::string& each : {std::string(MUSIC), std::string(FX)})
    if (type == each || type == ALL) fMuted[each] = muted;
  for (const Ref<SoundItem>& item : fItems)
    if (type == item->Type() || type == ALL) item->SetMuted(muted);
}

}  // namespace core
