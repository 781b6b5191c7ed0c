// The game without a person in front of it: commands in, one a line, answers out. Tests, benchmarks and
// checks from outside all play by it, so its words stay as they are:
//
//   wait MS                         lets time pass; it stands still while nobody asks for it
//   until ID [MS]                   the same until something with this id is visible, 10 s by default
//   tap ID, tap X Y                 all places are in stage units
//   press X Y, move X Y, release X Y, drag X1 Y1 X2 Y2 MS, wheel X Y NOTCHES, pinch X Y FACTOR MS
//   key NAME [ctrl] [shift], type TEXT, resize W H, activate, deactivate
//   tree [ID]                       all that is visible, or one part of it: classes, ids, places, texts
//   shot FILE.png, hear FILE.wav    the picture as it is now; the sound from now on
//   log [LEVEL]                     what was logged since the last time, from this level up: warn, error …
//   stats                           live objects, textures, draw calls, timers, requests
//   page NAME VALUES…               calls a function that the game has given to the page
//   quit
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
  void Hear(Words& words, Bag& answer);
  void Log(Words& words, Bag& answer);
  void Stats(Words& words, Bag& answer);
  void Page(Words& words, Bag& answer);
  void Quit(Words& words, Bag& answer);

  size_t fLogRead = 0;
  util::Ref<class Ears> fEars;
  bool fHasQuit = false;
};
