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
  void RemoveSound(const std::string& name);
  Ref<SoundItem> GetSoundItem(const std::string& name) const;

  Ref<SoundItem> PlaySound(const std::string& name, double volume = 1, int startTime = 0, int loops = 0);

  // Also for sounds that are added later. What plays goes on silently.
  void MuteAllSounds(const std::string& type = ALL) { SetMuted(type, true); }
  void UnmuteAllSounds(const std::string& type = ALL) { SetMuted(type, false); }
  bool IsSoundTypeMuted(const std::string& type) const;

 private:
  void SetMuted(const std::string& type, bool muted);

  std::map<std::string, Ref<SoundItem>> fItems;
  std::map<std::string, bool> fMuted;  // by type
};

}  // namespace core
