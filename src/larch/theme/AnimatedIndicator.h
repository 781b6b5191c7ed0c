// A picture that travels to and fro beside what the player should look at.
#pragma once

#include "assets/DynamicSprite.h"
#include "platform/FrameClock.h"
#include "ui/UIControl.h"

namespace larch {

using namespace util;

class AnimatedIndicator : public ui::UIControl, public platform::Animatable {
 public:
  static constexpr Literal DIRECTION_RIGHT = "right", DIRECTION_LEFT = "left";  // where it goes first
  // A frame of an atlas or a file, its size, how far it travels, both in stage units, and how long that
  // takes.
  AnimatedIndicator(const std::string& url, const std::string& id, const platform::Point& size,
                    std::string_view direction = DIRECTION_RIGHT, int range = 40, double seconds = 0.4)
      : fPicture(Make<assets::DynamicSprite>(url, id)),
        fSize(size),
        fIsMirrored(direction == DIRECTION_LEFT),
        fRange(range),
        fSeconds(seconds) {}

  void Construct() override;
  void advanceTime(double seconds) override;

 protected:
  void Initialize() override;

 private:
  const Ref<assets::DynamicSprite> fPicture;
  const platform::Point fSize;
  const bool fIsMirrored;
  const double fRange, fSeconds;
  double fElapsed = 0;
};

}  // namespace larch
