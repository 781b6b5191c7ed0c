// How the content of a scroller moves along one axis: it follows the finger, flies on when it is let go,
// gives way beyond its ends and springs back.
//
// Position 0 shows the content's beginning, Max its end, and a page is what the window shows. Speeds are in
// pixels a millisecond; a finger that moves right or down has a positive one and takes the content to smaller
// positions.
#pragma once

#include <array>

#include "platform/Tween.h"

namespace ui {

using namespace util;

struct ScrollFeel {
  bool HasElasticEdges = true;
  bool SnapToPages = false;  // it comes to rest at whole windows only
  double Elasticity = 0.33;  // how much of the way beyond an end a drag shows
  double ElasticSnapDuration = 0.24, PageThrowDuration = 0.5;
  platform::Easing ThrowEase = platform::Easing::CUBIC_OUT;
};

class ScrollMotion {
 public:
  explicit ScrollMotion(const ScrollFeel& feel) : fFeel(feel) {}

  double Position = 0, Max = 0;
  int PageIndex = 0;

  bool Advance(double seconds);  // once a tick; gives whether the content moved
  bool IsMoving() const { return fIsDragging || fGlide; }
  double Goal() const { return fGlide ? std::clamp(fGlide->to, 0.0, Max) : Position; }  // it will rest there
  void ThrowTo(double target, double seconds) { fGlide = {Position, target, seconds, 0}; }
  void JumpTo(double target);
  void Rest(double page);    // inside the ends, and on a whole page if need be
  void Stop();               // where it is, if that is inside the ends
  void EndAt(double max);    // and nothing goes on behind that
  void Shift(double grown);  // the content grew before what is shown, which goes on as it was

  // A finger, by its place along the axis.
  void Press(double at, int64_t now);
  void Follow(double at, int64_t now);  // once a tick
  double Way() const { return std::abs(fFinger - fPressedAt); }
  bool IsDragging() const { return fIsDragging; }
  void Drag() { fIsDragging = true; }
  void Freeze();
  void Release(double page);

 private:
  bool IsBeyond() const { return Position < 0 || Position > Max; }
  double Nearest() const { return std::clamp(Position, 0.0, Max); }
  void TakeHold();
  double UnderFinger() const;
  double ThrowSpeed() const;
  void Fly(double speed);
  void Brake(double speed);
  void FlyToPage(double speed, double page);
  void Settle();

  const ScrollFeel& fFeel;
  double fPressedAt = 0, fFinger = 0, fPositionAtPress = 0;
  bool fIsDragging = false;
  struct Samples {
    std::array<double, 5> speeds{};  // the latest first
    int count = 1;                   // the finger begins at rest
    double at = 0;
    int64_t ms = 0;
  } fSamples;

  struct Glide {
    double from, to, seconds, elapsed;
  };
  std::optional<Glide> fGlide;
};

}  // namespace ui
