// Music and sound, by which numbers the player is known, and what they have agreed to.
#pragma once

#include "ui/Words.h"

namespace larch {

using namespace util;

class Audio;

class OptionsScreen : public ui::Screen {
 protected:
  void Initialize() override;

 private:
  void AddRow(double y, const std::string& title, const std::string& value);
  // The store has the value turned round.
  void AddSwitch(double y, Literal title, int isOffId, void (Audio::*turn)(bool isOn));
  void AddNetworks(double y);
  void AddLinks(double y);
  void AddLogin(double y);
};

}  // namespace larch
