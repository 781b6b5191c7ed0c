#include "ui/scroll/ScrollMotion.h"

#include "platform/Device.h"

namespace ui {

constexpr double kLeastSpeed = 0.02, kFriction = 0.998, kFrictionBeyond = kFriction * 0.95;
constexpr double kPageSpeed = 5;  // inches a second

// ---- The finger

void ScrollMotion::Press(double at, int64_t now) {
  fGlide.reset();
  fIsDragging = false;
  fFinger = at;
  TakeHold();
  fSamples = {};
  fSamples.at = at;
  fSamples.ms = now;
}

// From now on the finger moves the content from where both are, also beyond the ends.
void ScrollMotion::TakeHold() {
  fPressedAt = fFinger;
  const double beyond = Position - Nearest();
  fPositionAtPress = Nearest() + (fFeel.Elasticity > 0 ? beyond / fFeel.Elasticity : 0);
}

void ScrollMotion::Follow(double at, int64_t now) {
  fFinger = at;
  if (now == fSamples.ms) return;
  std::array<double, 5>& speeds = fSamples.speeds;
  std::copy_backward(speeds.begin(), speeds.end() - 1, speeds.end());
  speeds[0] = (at - fSamples.at) / double(now - fSamples.ms);
  fSamples.count = std::min(fSamples.count + 1, int(speeds.size()));
  fSamples.at = at;
  fSamples.ms = now;
}

double ScrollMotion::UnderFinger() const {
  const double wanted = fPositionAtPress + fPressedAt - fFinger;
  const double inside = std::clamp(wanted, 0.0, Max);
  return inside + (fFeel.HasElasticEdges ? (wanted - inside) * fFeel.Elasticity : 0);
}

void ScrollMotion::Freeze() {
  fIsDragging = false;
  fSamples = {};
}

void ScrollMotion::Release(double page) {
  const bool wasDragged = std::exchange(fIsDragging, false);
  if (fGlide) return;  // it is being thrown already
  if (IsBeyond())
    Settle();
  else if (fFeel.SnapToPages && page > 0)
    FlyToPage(ThrowSpeed(), page);
  else if (wasDragged)
    Fly(ThrowSpeed());
}

// ---- Flight

// The latest speed counts on top of the average of those before, which gives the throw the finger's own
// speed: the easing begins slower than its average.
double ScrollMotion::ThrowSpeed() const {
  constexpr double weights[] = {2.33, 2, 1.66, 1.33, 1};
  double sum = weights[0] * fSamples.speeds[0], weight = 0;
  for (int i = 1; i < fSamples.count; ++i) {
    sum += weights[i] * fSamples.speeds[size_t(i)];
    weight += weights[i];
  }
  return weight > 0 ? sum / weight : 0;
}

void ScrollMotion::Fly(double speed) {
  if (std::abs(speed) <= kLeastSpeed) return Settle();
  const double ms = std::log(kLeastSpeed / std::abs(speed)) / std::log(kFriction);
  ThrowTo(Position + (speed - kLeastSpeed) / std::log(kFriction), ms / 1000);
}

// A flight that passes an end at this speed is braked hard there, and springs back.
void ScrollMotion::Brake(double speed) {
  if (!fFeel.HasElasticEdges) return JumpTo(Nearest());
  const double target = Nearest() + speed / (1 - kFrictionBeyond);
  ThrowTo(target, 3 * (target - Position) / speed / 1000);  // the easing begins at three times its average
}

void ScrollMotion::FlyToPage(double speed, double page) {
  constexpr double noise = 1e-9;
  const double fast = kPageSpeed * platform::Device::Current().dpi / 1000, at = Position / page;
  const double to = speed > fast    ? std::floor(at + noise)
                    : speed < -fast ? std::ceil(at - noise)
                                    : RoundHalfUp(at);
  const double target = std::clamp(to * page, 0.0, Max);
  PageIndex = ToInt32(RoundHalfUp(target / page));
  ThrowTo(target, fFeel.PageThrowDuration);
}

bool ScrollMotion::Advance(double seconds) {
  const double former = Position;
  if (fGlide) {
    fGlide->elapsed += seconds;
    const Glide& glide = *fGlide;
    if (glide.elapsed < glide.seconds) {
      const double progress = platform::Eased(fFeel.ThrowEase, glide.elapsed / glide.seconds);
      Position = glide.from + (glide.to - glide.from) * progress;
      if (IsBeyond() && former >= 0 && former <= Max) Brake((Position - former) / (seconds * 1000));
    } else {
      Position = glide.to;
      fIsDragging = false;
      TakeHold();
      Settle();
    }
  } else if (fIsDragging) {
    Position = UnderFinger();
  }
  return Position != former;
}

// ---- Rest

void ScrollMotion::JumpTo(double target) {
  fGlide.reset();
  Position = target;
  TakeHold();
}

void ScrollMotion::Settle() {
  fGlide.reset();
  if (IsBeyond()) ThrowTo(Nearest(), fFeel.ElasticSnapDuration);
}

void ScrollMotion::Rest(double page) {
  if (fFeel.SnapToPages && page > 0) {
    PageIndex = std::max(0, ToInt32(RoundHalfUp(Position / page)));
    Position = PageIndex * page;
  }
  Position = Nearest();
}

void ScrollMotion::Stop() {
  fGlide.reset();
  Freeze();
  Position = Nearest();
}

void ScrollMotion::EndAt(double max) {
  const double givenWay = std::max(0.0, Position - std::exchange(Max, max));
  if (Position > Max + givenWay) {
    fGlide.reset();
    Position = Max + givenWay;
  }
  TakeHold();
}

void ScrollMotion::Shift(double grown) {
  Position += grown;
  fPositionAtPress += grown;
  if (fGlide) {
    fGlide->from += grown;
    fGlide->to += grown;
  }
}

}  // namespace ui
