// How far a thing of the world is built: it waits for friends who help, it is being built since a moment of
// the server's clock, it is complete, or it lies in storage.
#pragma once

#include "base/record/Record.h"

namespace larch {

using namespace util;

struct UniverseObjectState : base::Record<UniverseObjectState> {
  using Record::Record;
  static constexpr int STATE_NA = 0, STATE_WAITING_FOR_FRIENDS = 1, STATE_BUILDING = 2, STATE_COMPLETE = 7,
                       STATE_STORAGE = 8;
  static constexpr int64_t BOUGHT_HELP = -1;

  int32_t State = STATE_NA;
  std::vector<int64_t> HelpingFriends;  // in the order of their help; below 0 for help that was bought
  Date BegunBuilding;

  void BeginBuild(int friendsRequired);
  void CompleteBuilding() { State = STATE_COMPLETE; }
  void MoveToStorage() { State = STATE_STORAGE; }
  void Haste();                         // its time is over
  bool ProvideHelp(int64_t fromSnuid);  // false for a friend who has helped already

  template <class IO>
  void Fields(IO& io) {
    io.Version(5, 1);
    io.Int(State, 4);
    if (State == STATE_WAITING_FOR_FRIENDS) {
      io.Count(HelpingFriends, 6);
      for (int64_t& friendId : HelpingFriends) io.Long(friendId);
    }
    if (State == STATE_BUILDING) io.Date(BegunBuilding);
  }
};

}  // namespace larch
