// Windows that open by themselves wait for a good moment: a quest is complete, a level reached, there is an
// offer. They come one at a time and in their order, when the player's hand is empty, no other window is open
// and the last reward has landed.
//
//   Popups().WhenCalm([id] { Screens().ShowQuestInfoPopup(id); });
//
// What answers a press opens at once, by its door.
#pragma once

#include <deque>
#include <functional>

namespace larch {

class PopupQueue {
 public:
  // `open` looks whether its window still makes sense: meanwhile the player may have done anything.
  void WhenCalm(std::function<void()> open);
  // For what answers a press, but may come late: at once, unless the player runs a race by now.
  void AfterRace(std::function<void()> open);
  bool HasWaiting() const { return !fWaiting.empty(); }

 private:
  void LookAgain();
  void Look();

  std::deque<std::function<void()>> fWaiting;
  bool fWasCalm = false;
};

PopupQueue& Popups();

}  // namespace larch
