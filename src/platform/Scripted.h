// What plays an outside service's part where there is none: it answers as it is told, and remembers what it
// was asked.
//
//   page->script("VK_ShowPayment", {Scripted::Outcome::CANCEL, 500});
#pragma once

#include "platform/Runtime.h"

namespace platform {

class Scripted {
 public:
  enum class Outcome { OK, CANCEL, FAIL };
  struct Answer {
    Outcome outcome = Outcome::OK;
    int64_t delayMs = 1;
    int times = 1;  // 0: never
  };
  struct Call {
    std::string name;
    Vars arguments;
  };

  // How an operation answers from now on.
  void script(const std::string& operation, Answer answer) { fAnswers[operation] = answer; }
  std::vector<Call> calls;  // of the game, oldest first

 protected:
  Answer HowTo(const std::string& operation) const {
    const auto told = fAnswers.find(operation);
    return told == fAnswers.end() ? Answer() : told->second;
  }
  // Calls back in later turns, as often as was told.
  void Reply(const std::string& operation, const std::function<void(Outcome)>& reply) {
    const Answer how = HowTo(operation);
    for (int i = 0; i < how.times; ++i)
      Runtime::Current().setTimeout(how.delayMs, [reply, how] { reply(how.outcome); });
  }

 private:
  std::map<std::string, Answer> fAnswers;
};

}  // namespace platform
