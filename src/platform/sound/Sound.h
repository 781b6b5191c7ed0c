// Sounds from an address or from memory, and their playbacks.
//
// A playback may begin before its sound has loaded; it then starts when the sound is there. Its time runs by
// the game's clock, also where nothing can be heard, so the music changes in a muted or headless run too.
#pragma once

#include "platform/net/Loader.h"
#include "platform/sound/Mixer.h"

namespace platform {

class Sound;

class Channel : public Object {
 public:
  Channel() = default;  // idle
  Channel(const Ref<Sound>& sound, double positionMs, int loops, double volume);
  void Construct() override;

  double position() const;  // in the sound, ms
  double volume() const { return fVolume; }
  void setVolume(double volume);  // 0 to 1
  void stop();

  Signal<> onEnd;  // after the last loop, not after stop()

 private:
  void Begin();
  void BeHeard();
  void End();

  Ref<Sound> fSound;
  Ref<Voice> fVoice;
  double fPosition = 0, fVolume = 1;  // where it began, or stopped
  int fLoops = 0;
  std::optional<int64_t> fBegan;
  uint32_t fTimer = 0;
};

class Sound : public Object {
 public:
  explicit Sound(std::string url) : fUrl(std::move(url)) {}
  explicit Sound(Bytes file) : fFile(Make<Bytes>(std::move(file))) {}
  void Construct() override;

  bool isLoaded() const { return fLength > 0; }
  double length() const { return fLength; }  // ms, 0 until it has loaded

  Signal<> onLoadComplete;
  Signal<const std::string&> onLoadError;

  Ref<Channel> play(double positionMs = 0, int loops = 0, double volume = 1);

 private:
  friend class Channel;
  void Open();
  std::string fUrl;
  Ref<Loader> fLoader;
  Ref<Bytes> fFile;
  double fLength = 0;
};

}  // namespace platform
