// What the player has begun and the store has not answered yet, so that a second press finds the first one:
//
//   Strike({.Once = "buy-pet", …});         // Pending while it is under way
//   button->SetIsEnabled(!Pending::Is("buy-pet"));
//
// It is over when the last Ref to it goes, so an answer that never comes to its callback ends it, too. A
// button asks Is() whenever it is drawn, and listens to OnChange.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

class Pending : public Object {
 public:
  static Ref<Pending> Begin(const std::string& action);  // null while the same is under way
  static bool Is(const std::string& action);
  static Signal<const std::string&>& OnChange();  // begun or over

  explicit Pending(std::string action) : fAction(std::move(action)) {}
  ~Pending() override;

 private:
  std::string fAction;
};

}  // namespace larch
