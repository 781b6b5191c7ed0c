#include "assets/DynamicClip.h"

#include "platform/Runtime.h"

namespace assets {

void DynamicClip::SetFrames(std::vector<std::string> names) {
  fNames = std::move(names);
  if (NumFrames() > 0) fHasFrames = true;
  JoinClock();
}

const std::string& DynamicClip::FrameId() const {
  if (fNames.empty()) return DynamicSprite::FrameId();
  return fNames[fCurrent >= 0 && size_t(fCurrent) < fNames.size() ? size_t(fCurrent) : 0];
}

// What stands still costs nothing.
void DynamicClip::JoinClock() {
  platform::FrameClock& clock = platform::Runtime::Current().frames();
  if (fIsPlaying && fHasFrames && !isDisposed())
    clock.add(RefTo(this));
  else
    clock.remove(*this);
}

void DynamicClip::advanceTime(double seconds) {
  fElapsed += seconds;
  if (!(fElapsed > fInterval)) return;
  fElapsed = 0;
  ++fCurrent;
  Show();
}

void DynamicClip::Show() {
  fCurrent = std::max(fCurrent, fFrom);
  if (fTo >= 0 && fTo >= fFrom) {
    if (fCurrent >= fTo) fCurrent = std::max(fFrom, 0);
  } else if (fCurrent >= NumFrames()) {
    fCurrent = 0;
    if (const std::function<void()> listener = DoOnRewind) listener();  // may choose another frame
  }
  if (std::exchange(fShown, fCurrent) != fCurrent && GetAsset()) GetAsset()->Refresh(*this);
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
  fInterval = value == 0 ? INFINITY : 1.0 / value;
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

void DynamicClip::Clear() {
  DynamicSprite::Clear();
  fNames.clear();
}

void DynamicClip::DoDispose() {
  DoOnRewind = nullptr;
  DynamicSprite::DoDispose();
  JoinClock();
}

}  // namespace assets
