// What the game sounds like: the music, the effects of what happens, and the player's two switches, which
// follow the player from device to device.
//
// Made once, when the player's world is there. Screens play further sounds by their names here:
//
//   core::SoundManager::GetInstance().PlaySound(Audio::ON_FEED_PET);
#pragma once

#include "anvil/AnvilObject.h"
#include "core/sound/SoundManager.h"

namespace larch {

using namespace util;

class Audio : public Object {
 public:
  static constexpr Literal MUSIC_01 = "music-01", MUSIC_02 = "music-02", MUSIC_03 = "music-03";
  static constexpr Literal ON_BUILDING_COLLECT = "0001", ON_SELECT_ISO = "0002",
                           ON_REMOVE_ROCK_BEGIN_END = "0003", ON_REMOVE_TREE_BEGIN_END = "0004",
                           ON_FEED_PET = "0005", ON_QUEST_COMPLETE = "0006", ON_BUTTON_CLICK = "0007",
                           ON_LEVEL_UP = "0008", ON_PLACE_PET = "0009", ON_MOUSEOVER_MARKET_TILES = "0010",
                           ON_BEGIN_HATCH = "0011", ON_BEGIN_BUILDING = "0012", ON_BEGIN_BREEDING = "0013",
                           ON_BEGIN_BAKING = "0014", ON_DROP_PICKUP_ = "0015", ON_MESSAGE_RECEIVED = "0016",
                           ON_FEED_FORM_LVL_UP = "0020", ON_RACE_WIN = "0021", ON_BOOST_ACTIVATE = "0022",
                           ON_MASTERY_STAR_ACHIEVE = "0023", ON_BOOSTER_ROCKET_ACTIVATE = "0024",
                           ON_SCORE_COUNTING = "0025", ON_RACE_BEGIN_GO = "0026",
                           ON_RACE_BEGIN_COUNTDOWN = "0027", ON_BREED_TICK = "0028", ON_BREED_RESULT = "0029",
                           NOTIFICATION = "0030";

  static const Ref<Audio>& Instance();  // null before the player's world is there
  static Signal<>& OnInit();            // the switches are known
  void Construct() override;

  // From now on the sound is heard whenever this happens.
  template <class... Args>
  void PlayOn(Signal<Args...>& event, Literal sound) {
    Keep(event.add([sound] { core::SoundManager::GetInstance().PlaySound(sound); }));
  }

  // Heard at once; read again when the store has it.
  bool Music() const { return !fMusicOff->Value(); }
  void SetMusic(bool isOn);
  bool SoundFx() const { return !fSoundOff->Value(); }
  void SetSoundFx(bool isOn);

  // While a phone shows something else.
  static void Suspend() { SetSuspended(true); }
  static void Resume() { SetSuspended(false); }

 private:
  static void SetSuspended(bool isSuspended);
  void HearGame();
  void Begin();
  void ApplySwitches();
  void PlayMusic();

  Ref<anvil::AnvilBool> fMusicOff, fSoundOff;
  bool fIsSuspended = false;
  size_t fTrack = 0;
  Connection fTrackEnd, fTrackError;
};

}  // namespace larch
