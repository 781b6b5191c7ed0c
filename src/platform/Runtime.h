// One player's machine: the turn loop with its clocks, timers and frames.
//
// Everything runs on one thread, in turns: freeze the time → outside events in order of arrival → due
// timers → display ticks of exactly 1/60 s → one drawing → let go of what was removed or disposed.
// Nothing calls back inside the call that started it. A host calls turn(); tests and scripts drive time
// with advance().
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <random>
#include <vector>

#include "platform/FrameClock.h"
#include "util/util.h"

namespace platform {

using namespace util;

// Where outside events come from: the network, sound, a page.
class Source {
 public:
  virtual ~Source() = default;
  virtual void poll(int waitMs) = 0;  // posts what has arrived; waits at most so long when nothing has
  virtual bool holdsTime() const { return false; }  // driven time stands still meanwhile
};

class Runtime {
 public:
  Runtime();
  Runtime(const Runtime&) = delete;
  ~Runtime();
  static Runtime& Current() { return Context::Of<Runtime>(); }

  // Frozen for the turn. The counter begins at 0 and never goes back; the wall clock may.
  int64_t counterMs() const { return fCounter; }
  int64_t wallMs() const { return fWall; }
  void setWallMs(int64_t ms) { fWall = ms; }
  void setUtcOffset(std::function<int64_t(int64_t utcMs)> offset);  // the time zone
  double random() { return fRandom() / 4294967296.0; }              // [0, 1)
  void seed(uint32_t seed) { fRandom.seed(seed); }

  // Timers run once, in order of due time, then of arming, never inside the call that armed them.
  uint32_t setTimeout(int64_t ms, std::function<void()> callback);
  void clearTimeout(uint32_t handle);  // harmless for 0, fired and unknown handles
  size_t pendingTimers() const { return fTimers.size(); }

  // An outside event, delivered in the next turn.
  void post(std::function<void()> event) { Post({std::move(event)}); }
  void addSource(const Ref<Source>& source) { fSources.push_back(source); }
  // For events that bring several callbacks: an error in one ends that one only.
  template <class F>
  void deliver(const F& callback) {
    try {
      callback();
    } catch (...) {
      ReportError();
    }
  }

  FrameClock& frames() { return fFrames; }
  Signal<> onFrame;  // every tick, also while the display is stopped
  Signal<> onTick;   // every tick of the display, before the frame clock
  Signal<> onDraw;   // once a turn with ticks
  Signal<const std::string&> onUncaughtError;

  // A stopped display doesn't tick; timers, answers and the native stage above it go on.
  void stopDisplay() { fIsDisplayRunning = false; }
  void startDisplay() { fIsDisplayRunning = true; }
  bool isDisplayRunning() const { return fIsDisplayRunning; }
  // A paused runtime delivers window events only; the others and overdue timers wait for resume().
  void pause() { fIsPaused = true; }
  void resume() { fIsPaused = false; }
  void postWindowEvent(std::function<void()> event) { Post({std::move(event), true}); }

  // For hosts. A turn has the ticks that are due; none while nobody looks, as in a hidden browser tab. A
  // display that asks for its next frame comes a little early or late, so there one that is near enough
  // counts as due: else a picture would stand still and then jump.
  enum class Ticks { NONE, DUE, FOR_FRAME };
  void turn(int64_t counterMs, int64_t wallMs, Ticks ticks = Ticks::DUE);
  void pollSources(int waitMs);

  // For tests and scripts: moves both clocks and runs the turns in between. Time stands still while a
  // request is on its way to a server on this machine.
  void advance(int64_t ms);
  // How far time was driven so, the same for all players of this process; nothing on the machine's clock.
  std::optional<int64_t> drivenMs() const;

 private:
  struct Event {
    std::function<void()> call;
    bool isOfWindow = false;
  };
  void Post(Event event);
  std::vector<Event> DeliverEvents();
  void ReportError();
  void RunTimers();
  void Tick();
  void Settle();
  int TakeDueTicks(Ticks ticks);

  struct Timer {
    uint32_t handle;
    std::function<void()> callback;
  };
  std::multimap<int64_t, Timer> fTimers;  // by due time; equal ones keep their order
  std::map<uint32_t, std::multimap<int64_t, Timer>::iterator> fByHandle;
  std::vector<Event> fEvents;
  std::vector<Weak<Source>> fSources;
  FrameClock fFrames;
  std::mt19937 fRandom;
  int64_t fCounter = 0, fWall = 0, fTicksDone = 0;
  uint32_t fLastHandle = 0;
  int64_t fDrivenBefore;  // by players who came earlier
  bool fIsDisplayRunning = true, fIsPaused = false, fIsDriven = false;
  bool fIsPolling = false, fHasNews = false;  // of a source, not delivered yet
};

// For Signal::dispatchEach, where listeners know nothing of each other.
inline constexpr auto Delivered = [](const auto& call) { Runtime::Current().deliver(call); };

}  // namespace platform
