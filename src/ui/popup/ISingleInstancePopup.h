// A popup that is open only once: showing another one with the same id activates the open one instead.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class ISingleInstancePopup {
 public:
  virtual ~ISingleInstancePopup() = default;
  virtual std::string Id() const = 0;
  virtual void Activate(const Var& data) = 0;  // what the other one was shown with
};

}  // namespace ui
