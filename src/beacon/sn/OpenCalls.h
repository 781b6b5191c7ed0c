// What a network was asked and hasn't answered yet. Every call gets one answer, whatever happens: the first
// that comes, or null when none does.
#pragma once

#include "util/util.h"

namespace base {
class WebRequest;
}

namespace beacon {

using namespace util;

// How long we wait depends on what has to answer: a machine has ten seconds, or a minute to take a file. A
// person may take any time: the question covers the game, so if the player goes on playing after ten seconds,
// it was closed without an answer.
enum class Asked { MACHINE, TO_TAKE_A_FILE, PERSON };

// What a member of an answer says, if it is there.
inline std::optional<std::string> TextOf(const Var& value) {
  return IsNull(value) ? std::nullopt : std::optional(ToText(value));
}

class OpenCalls : public Object {
 public:
  using Answer = std::function<void(const Var& answer)>;

  void Construct() override;

  // The answer comes by Take(). A new call of the same id ends the former.
  void Add(const std::string& id, Asked asked, Answer callback);
  bool Take(const std::string& id, const Var& answer);  // whether it was waited for

  // A function of the page, which answers by one of its callbacks.
  void CallPage(const std::string& id, Asked asked, const std::string& function, const Vars& arguments,
                Answer callback);
  // An address that answers with JSON. The log knows it by its name.
  void Load(const std::string& name, const std::string& url, const Bag& values, const std::string& method,
            Answer callback);

 private:
  void HandleSilence(const std::string& id);

  struct Call {
    Asked asked;
    Answer callback;
    uint32_t timer = 0;
    bool isLate = false;
    Ref<base::WebRequest> request;
  };
  std::map<std::string, Call> fCalls;
};

}  // namespace beacon
