// A sound for tests, and ears for it.
#pragma once

#include "platform/sound/Sound.h"

// A tone of whole milliseconds, 8 bits at 8000 Hz.
inline util::Bytes Tone(int ms) {
  util::Bytes wav("RIFF....WAVEfmt ");
  const auto word = [&](uint32_t value, int size) {
    for (; size > 0; --size, value >>= 8) wav.push_back(uint8_t(value));
  };
  word(16, 4), word(1, 2), word(1, 2), word(8000, 4), word(8000, 4), word(1, 2), word(8, 2);
  wav.Append("data");
  word(uint32_t(ms) * 8, 4);
  for (int i = 0; i < ms * 8; ++i) wav.push_back(i % 16 < 8 ? 64 : 192);
  return wav;
}

// What a device would play next, as the loudest sample.
inline int Listen(int ms) {
  using namespace platform;
  std::vector<StereoSample> heard(size_t(ms * Decoder::kRate / 1000));
  Mixer::Current()->mix(heard.data(), int(heard.size()));
  int loudest = 0;
  for (const StereoSample& sample : heard) loudest = std::max(loudest, std::abs(int(sample.left)));
  return loudest;
}
