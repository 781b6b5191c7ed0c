#include "assets/DynamicClip.h"

#include "platform/Runtime.h"
#include "platform/display/Display.h"

namespace assets {

using platform::Display, platform::Runtime;

static platform::FrameClock& Clock() { return Runtime::Current().frames(); }
static uint64_t Pictures() { return Display::Current().pictures(); }

// In ticks. The pictures were drawn for clips whose frames stay a tick longer than their rate says.
static int PeriodOf(int fps) { return fps > 0 ? 60 / fps + 1 : 1; }

void DynamicClip::SetFrames(const Frames& frames) {
  fShown = fCurrent;
  TakeFrames(frames, size_t(fCurrent));
  JoinClock();
}

void DynamicClip::JoinClock() {
  const bool moves = fIsPlaying && fFPS != 0 && NumFrames() > 0 && !isDisposed();
  if (moves == std::exchange(fIsMoving, moves)) return;
  fIsResting = false;
  if (!moves) return Clock().remove(*this);
  fSince = Clock().tick() - fPhase;
  fLastDrawn = Pictures();
  Clock().add(RefTo(this));
}

void DynamicClip::advanceTime(double) {
  if (NumFrames() == 0) return JoinClock();  // its picture was taken away
  if (fLastDrawn != Pictures()) {            // the last one was made without it
    fIsResting = true;
    return Clock().remove(*this);
  }
  const int period = PeriodOf(fFPS);
  int64_t steps = (Clock().tick() - fSince) / period;
  if (steps <= 0) return;
  fSince += steps * period;
  const int length = HasRange() ? std::max(fTo - std::max(fFrom, 0), 1) : NumFrames();
  if (steps > length) steps = length + steps % length;  // a long rest
  for (; steps > 0 && fIsMoving; --steps) {
    ++fCurrent;
    Wrap();
  }
  Show();
}

void DynamicClip::render(platform::Painter& painter) {
  fLastDrawn = Pictures();
  if (std::exchange(fIsResting, false)) Clock().add(RefTo(this));
  DynamicSprite::render(painter);
}

void DynamicClip::Wrap() {
  fCurrent = std::max(fCurrent, fFrom);
  if (HasRange()) {
    if (fCurrent >= fTo) fCurrent = std::max(fFrom, 0);
  } else if (fCurrent >= NumFrames()) {
    fCurrent = 0;
    if (const std::function<void()> listener = DoOnRewind) listener();  // may choose another frame
  }
}

void DynamicClip::Show() {
  Wrap();
  if (std::exchange(fShown, fCurrent) != fCurrent) ShowFrame(size_t(fCurrent));
}

void DynamicClip::Repeat(int from, int to) {
  fFrom = from;
  fTo = to;
  fIsPlaying = true;
  JoinClock();
  Show();
}

void DynamicClip::Pause(int frame) {
  fFrom = fTo = frame == -1 ? fShown : frame;
  fIsPlaying = false;
  JoinClock();
  Show();
}

void DynamicClip::NextFrame() {
  fCurrent = fCurrent == NumFrames() ? 0 : fCurrent + 1;
  Show();
}

void DynamicClip::PreviousFrame() {
  fCurrent = (fCurrent <= 0 ? NumFrames() : fCurrent) - 1;
  Show();
}

void DynamicClip::SetFPS(int value) {
  fFPS = value;
  JoinClock();
}

void DynamicClip::AddAction(const std::string& name, int from, int to) {
  for (Action& action : fActions)
    if (action.name == name) {
      action = {name, from, to};
      return;
    }
  fActions.push_back({name, from, to});
}

void DynamicClip::RepeatAction(const std::string& name) {
  for (size_t i = 0; i < fActions.size(); ++i)
    if (fActions[i].name == name) {
      fAction = i;
      return Repeat(fActions[i].from, fActions[i].to);
    }
}

void DynamicClip::StepAction(int step, const std::vector<std::string>& exclude) {
  const size_t count = fActions.size();
  for (size_t i = 1; i <= count; ++i) {
    const std::string& name = fActions[(fAction + (step > 0 ? i : count - i)) % count].name;
    if (std::count(exclude.begin(), exclude.end(), name) == 0) return RepeatAction(name);
  }
}

void DynamicClip::DoDispose() {
  DoOnRewind = nullptr;
  DynamicSprite::DoDispose();
  JoinClock();
}

}  // namespace assets
