// Writes down what a player would hear, by the clock that the pilot drives.
#pragma once

#include <fstream>

#include "platform/sound/Mixer.h"

class Ears : public platform::Animatable {
 public:
  explicit Ears(const std::string& file);  // a WAV file, which grows until this goes
  bool isOpen() const { return fFile.good(); }
  void advanceTime(double seconds) override;

 private:
  std::ofstream fFile;
  std::vector<platform::StereoSample> fSamples;
};
