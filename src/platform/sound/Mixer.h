// Adds up what plays. A device asks it for samples from its own thread; everything else runs on the game's.
//
// Sounds keep time by the game's clock, heard or not: without a device, and in a page before the first
// touch, nothing is played, and later every sound is heard from where it has got to.
#pragma once

#include <atomic>
#include <memory>
#include <mutex>

#include "platform/Runtime.h"
#include "platform/sound/Decoder.h"

namespace platform {

// One playback. The device's thread reads it while it is in the mixer.
struct Voice {
  Ref<Decoder> decoder;
  int64_t loops = 0;  // still to come
  std::atomic<float> volume = 1;
  std::atomic<bool> isStopped = false;

 private:
  friend class Mixer;
  float fHeard = -1;  // the volume reached, so that changes don't click
};

class Mixer : public Source, public std::enable_shared_from_this<Mixer> {
 public:
  static Ref<Mixer> Current();

  // Whether somebody hears it; asks again for every voice when that begins.
  bool isHeard() const { return fIsHeard; }
  Signal<> onHeard;

  void add(const Ref<Voice>& voice);

  void mix(StereoSample* samples, int count);  // for devices
  void poll(int waitMs) override;

 private:
  static constexpr size_t kMostVoices = 64;
  struct Sum {
    float left = 0, right = 0;
  };
  bool MixVoice(Voice& voice, int count);

  std::mutex fLock;
  std::vector<Ref<Voice>> fVoices;
  std::vector<StereoSample> fSamples;
  std::vector<Sum> fSum;
  std::atomic<bool> fHasAsked = false;
  bool fIsHeard = false;
};

}  // namespace platform
