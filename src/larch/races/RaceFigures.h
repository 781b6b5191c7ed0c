// What a race was like, side by side: how many presses were perfect, the place, and the time.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class RaceFigures : public UIControl {
 public:
  explicit RaceFigures(int place) : fPlace(place) {}

  void ShowBoosts(int perfect);
  void ShowTime(const std::string& time) { fTime->SetText(time); }

 protected:
  void Initialize() override;

 private:
  const int fPlace;
  Ref<Label> fBoosts, fTime;
};

}  // namespace larch
