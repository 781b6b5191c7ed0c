#include "apps/pilot/Ears.h"

using platform::Decoder, platform::StereoSample;

Ears::Ears(const std::string& file) : fFile(file, std::ios::binary) {
  constexpr uint32_t kUnknown = 0xFFFFFFFF, kRate = Decoder::kRate, kSize = sizeof(StereoSample);
  const auto number = [this](uint32_t value, int bytes) {
    for (; bytes > 0; --bytes, value >>= 8) fFile.put(char(value));
  };
  fFile << "RIFF", number(kUnknown, 4);
  fFile << "WAVEfmt ", number(16, 4), number(1, 2), number(2, 2);
  number(kRate, 4), number(kRate * kSize, 4), number(kSize, 2), number(16, 2);
  fFile << "data", number(kUnknown, 4);
}

void Ears::advanceTime(double seconds) {
  fSamples.resize(size_t(std::lround(seconds * Decoder::kRate)));
  platform::Mixer::Current()->mix(fSamples.data(), int(fSamples.size()));
  fFile.write(reinterpret_cast<const char*>(fSamples.data()),
              std::streamsize(fSamples.size() * sizeof(StereoSample)));
}
