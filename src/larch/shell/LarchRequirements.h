// What becomes of windows and shop tiles that need a connection, or a network with requests or photos, while
// there is none: a window gives way to a notice that says why, a tile cannot be pressed.
//
//   LarchRequirements::RegisterWindow<ui::Form>();  // for each class of its own
#pragma once

#include "ui/UIRequirementManager.h"
#include "ui/popup/Popup.h"

namespace larch {

using namespace util;

class LarchRequirements {
 public:
  template <class Window>
  static void RegisterWindow() {
    for (const Rule& rule : kRules)
      ui::UIRequirementManager::RegisterRequirementHandler<Window>(
          rule.requirement, [&rule](Window& window, bool isMet) { Handle(window, isMet, rule.notice); });
  }
  template <class Tile>
  static void RegisterTile() {
    ui::UIRequirementManager::RegisterRequirementHandler<Tile>(
        ui::EUIRequirement::INTERNET, [](Tile& tile, bool isMet) { tile.SetIsEnabled(isMet); });
  }

 private:
  struct Rule {
    Literal requirement;
    void (*notice)();
  };
  static const std::array<Rule, 3> kRules;
  static void Handle(ui::Popup& window, bool isMet, void (*notice)());
};

}  // namespace larch
