#include "platform/extension/Portals.h"

namespace platform {

// What was asked for, or a refusal.
static auto Answers(const Signal<const Result<std::string>&>& signal, const std::string& value) {
  return [&signal, value](Scripted::Outcome outcome) {
    if (outcome == Scripted::Outcome::OK)
      signal.dispatchEach(Delivered, value);
    else
      signal.dispatchEach(Delivered, Failure{"the portal refuses"});
  };
}

void ScriptedKongregate::load(const std::string& address) {
  calls.push_back({"load", {address}});
  Reply("load", WhileAlive(this, Answers(onLoaded, address)));
}

void ScriptedYahoo::connect(const std::string& gameId, const std::string& connectionId,
                            const std::string& userId) {
  calls.push_back({"connect", {gameId, connectionId, userId}});
  Reply("connect", WhileAlive(this, Answers(onConnected, userId)));
}

}  // namespace platform
