// Sells the piece of land that the player has tapped. It closes when that is open.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class ExpandScreen : public Screen {
 public:
  ExpandScreen(int column, int row) : fColumn(column), fRow(row) {}

 protected:
  void Initialize() override;

 private:
  void AddButton();

  const int fColumn, fRow;
};

}  // namespace larch
