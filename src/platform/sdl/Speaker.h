// The machine's loudspeaker. Where there is none, sounds keep time without being heard.
#pragma once

#include "platform/sound/Mixer.h"

namespace platform {

class Speaker {
 public:
  Speaker();
  Speaker(const Speaker&) = delete;
  ~Speaker();
  bool isOpen() const { return fDevice != 0; }

 private:
  Ref<Mixer> fMixer = Mixer::Current();
  uint32_t fDevice = 0;
};

}  // namespace platform
