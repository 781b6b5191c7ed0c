// Work that would hold up a frame, done beside the turns. The browser has one thread only: there it takes a
// few milliseconds of each turn, and at least one piece.
#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>

#include "platform/Runtime.h"

namespace platform {

class Background : public Source {
 public:
  static Background& Current();
  Background();
  ~Background() override;

  // `work` uses only what it brings along, since nothing else may be touched from there. `done` gets what it
  // gave, in a later turn; all are done in the order in which they were asked for.
  template <class Work, class Done>
  void run(Work work, Done done) {
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    Add([result, work = std::move(work)]() mutable { *result = work(); },
        [result, done = std::move(done)]() mutable { done(std::move(result->value())); });
  }

  void poll(int waitMs) override;
  bool holdsTime() const override { return !fJobs.empty(); }

 private:
  struct Job {
    std::function<void()> work, done;
    bool isTaken = false, isDone = false;
  };
  void Add(std::function<void()> work, std::function<void()> done);
  void Work();
  void WorkFor(int ms);

  std::deque<Ref<Job>> fJobs;  // in order; changed by the player's thread alone
  std::mutex fMutex;           // guards fJobs and what the jobs are at
  std::condition_variable fChanged;
  bool fIsEnding = false;
  std::vector<std::thread> fThreads;
};

}  // namespace platform
