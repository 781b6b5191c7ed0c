// The game without a person in front of it: commands in, one a line, answers out. Tests, benchmarks and
// checks from outside all play by it, so its words stay as they are.
#pragma once

#include <string>
#include <string_view>

#include "util/util.h"

class Pilot {
 public:
  // One line of JSON: {"ok":true,…} or {"ok":false,"error":"…"}.
  std::string answer(const std::string& line);
  bool hasQuit() const { return fHasQuit; }

 private:
  using Bag = util::Bag;
  class Words;
  struct Command {
    std::string_view name;
    size_t mostWords;
    void (Pilot::*run)(Words& words, Bag& answer);
  };
  static const Command kCommands[];

  void Wait(Words& words, Bag& answer);
  void Until(Words& words, Bag& answer);
  void Tap(Words& words, Bag& answer);
  void Press(Words& words, Bag& answer);
  void Move(Words& words, Bag& answer);
  void Release(Words& words, Bag& answer);
  void Drag(Words& words, Bag& answer);
  void Wheel(Words& words, Bag& answer);
  void Pinch(Words& words, Bag& answer);
  void Key(Words& words, Bag& answer);
  void Type(Words& words, Bag& answer);
  void Resize(Words& words, Bag& answer);
  void Activate(Words& words, Bag& answer);
  void Deactivate(Words& words, Bag& answer);
  void Tree(Words& words, Bag& answer);
  void Shot(Words& words, Bag& answer);
  void Hear(Words& words, Bag& answer);  // into a WAV file, from now on
  void Log(Words& words, Bag& answer);
  void Stats(Words& words, Bag& answer);
  void Page(Words& words, Bag& answer);
  void Quit(Words& words, Bag& answer);

  size_t fLogRead = 0;
  util::Ref<class Ears> fEars;
  bool fHasQuit = false;
};
