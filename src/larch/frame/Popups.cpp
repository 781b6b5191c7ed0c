#include "larch/player/Popups.h"

#include "larch/frame/UIManager.h"
#include "larch/world/Cosmos.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "ui/popup/PopUpManager.h"

namespace larch {

using platform::Display, platform::Runtime;

constexpr int kBreath = 250;  // ms, in which what was pressed may open something itself

PopupQueue& Popups() { return Context::Of<PopupQueue>(); }

static bool IsRacing() { return Cosmos::Instance() && !Cosmos::Instance()->View(); }

static bool IsHandEmpty() {
  const platform::Touches* screen = Display::Current().touches();
  for (const platform::Touch& touch : screen ? screen->current() : std::vector<platform::Touch>())
    if (touch.phase != platform::TouchPhase::HOVER) return false;
  const Ref<Cosmos>& world = Cosmos::Instance();
  if (world) world->WithdrawOffered();
  return !IsRacing() && !(world && world->IsPlacing()) &&
         PlayerWorld::Instance()->Mode() != PlayerWorld::MODE_SELECTION;
}

static bool IsCalm() { return IsHandEmpty() && !ui::PopUpManager::TopWindow() && !UIManager::IsFlying(); }

void PopupQueue::WhenCalm(std::function<void()> open) {
  fWaiting.push_back(std::move(open));
  if (fWaiting.size() == 1) LookAgain();
}

void PopupQueue::AfterRace(std::function<void()> open) {
  if (IsRacing())
    WhenCalm(std::move(open));
  else
    open();
}

void PopupQueue::LookAgain() {
  Runtime::Current().setTimeout(kBreath, [] { Popups().Look(); });
}

// It has to stay calm for a moment.
void PopupQueue::Look() {
  if (std::exchange(fWasCalm, IsCalm()) && fWasCalm) {
    Guard(Log::LEVEL_ERROR, "Failed to open a window that has waited, e=", fWaiting.front());
    fWaiting.pop_front();
    fWasCalm = false;
  }
  if (HasWaiting()) LookAgain();
}

}  // namespace larch
