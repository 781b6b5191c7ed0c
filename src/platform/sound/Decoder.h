// Turns a sound file, MP3 or WAV, into stereo samples. Each playback has its own, used by one thread at a
// time; the file is shared.
#pragma once

#include "platform/data/Result.h"

namespace platform {

struct StereoSample {
  int16_t left, right;
};

class Decoder {
 public:
  static constexpr int kRate = 44100;
  static Result<Ref<Decoder>> Open(const Ref<Bytes>& file);
  virtual ~Decoder() = default;

  virtual int64_t length() const = 0;  // in samples, always above 0
  virtual void seek(int64_t sample) = 0;
  virtual int read(StereoSample* samples, int count) = 0;  // fewer at the end
};

}  // namespace platform
