// A second offer wall, in Facebook's page only: one picture above the game, in windows that are wide enough.
// What it pays comes as an order.
#pragma once

#include "platform/native/LoadedImage.h"

namespace larch {

using namespace util;

class TrialPay : public Object {
 public:
  void Construct() override;

 private:
  void AskWhoPlays(int64_t nextDelay);  // as Facebook calls the player to others
  void Show(const std::string& player);
};

}  // namespace larch
