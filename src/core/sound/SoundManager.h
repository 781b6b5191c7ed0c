// Every sound of the game, by name, and the switches for music and effects.
//
//   SoundManager& sounds = SoundManager::GetInstance();
//   sounds.AddExternalSound(SoundManager::FX, url, "0005");
//   const Ref<SoundItem> meal = sounds.PlaySound("0005");     // null when there is no such sound
#pragma once

#include "core/sound/SoundItem.h"

namespace core {

class SoundManager {
 public:
  static constexpr Literal MUSIC = "music", FX = "sound-fx", ALL = "*";

  static SoundManager& GetInstance() { return Context::Of<SoundManager>(); }

  // False when the name is taken. An installed game may have the file on the device.
  bool AddExternalSound(const std::string& type, const std::string& url, const std::string& name);
  bool AddLibrarySound(const std::string& type, const Bytes& file, const std::string& name);
  bool AddPreloadedSound(const std::string& type, const Ref<platform::Sound>& sound, const std::string& name);
  void RemoveSound(const std::string& name);
  void RemoveAllSounds();
  Ref<SoundItem> GetSoundItem(const std::string& name) const;
  const std::vector<Ref<SoundItem>>& Sounds() const { return fItems; }  // in the order in which they came

  // A sound that isn't there is told to the log, and nothing happens.
  Ref<SoundItem> PlaySound(const std::string& name, double volume = 1, int startTime = 0, int loops = 0);
  void PauseSound(const std::string& name);
  void StopSound(const std::string& name);
  void FadeSound(const std::string& name, double volume = 0, double seconds = 1, bool stopOnComplete = false);

  void SetSoundVolume(const std::string& name, double volume);
  double GetSoundVolume(const std::string& name) const { return Of(name, &SoundItem::Volume); }
  int GetSoundPosition(const std::string& name) const { return Of(name, &SoundItem::Position); }  // ms
  int GetSoundDuration(const std::string& name) const { return Of(name, &SoundItem::Duration); }
  bool IsSoundPaused(const std::string& name) const { return Of(name, &SoundItem::IsPaused); }

  // Those that play are halted; the last word goes on with just these, or with all.
  void PauseAllSounds() { HaltAll(&SoundItem::Pause); }
  void StopAllSounds() { HaltAll(&SoundItem::Stop); }
  bool IsSoundPausedByAll(const std::string& name) const;
  void PlayAllSounds(bool onlyPausedByAll = false);

  // Also for sounds that are added later. What plays goes on silently.
  void MuteAllSounds(const std::string& type = ALL) { SetMuted(type, true); }
  void UnmuteAllSounds(const std::string& type = ALL) { SetMuted(type, false); }
  bool IsSoundTypeMuted(const std::string& type) const;

  Signal<SoundItem&> OnSoundItemAdded, OnSoundLoadError, OnSoundPlayComplete, OnFadeComplete;
  Signal<SoundItem&, double> OnSoundLoadComplete;  // and its length in seconds

 private:
  bool Add(const Ref<SoundItem>& item);
  void With(const std::string& name, const std::function<void(SoundItem&)>& act) const;
  template <class T>
  T Of(const std::string& name, T (SoundItem::*ask)() const) const {
    T told{};
    With(name, [&](SoundItem& item) { told = (item.*ask)(); });
    return told;
  }
  void HaltAll(void (SoundItem::*halt)());
  void SetMuted(const std::string& type, bool muted);

  std::vector<Ref<SoundItem>> fItems, fPausedByAll;
  std::map<std::string, bool> fMuted;  // by type
};

}  // namespace core
