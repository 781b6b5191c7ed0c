// Keeps the page around the game from scrolling while the player turns the wheel over the game.
#pragma once

namespace shell {

class MouseWheelTrap {
 public:
  static void Setup();  // once; does nothing outside of a page
};

}  // namespace shell
