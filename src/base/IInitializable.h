// Something that becomes ready some time after it was made.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

class IInitializable {
 public:
  virtual ~IInitializable() = default;
  virtual void Init() {}  // asks it to begin; does nothing once it has

  bool IsInit() const { return fIsInit; }
  Signal<> OnInit;  // heard once, when IsInit() is already true

  // Goes on at once when ready, else as soon as it is; ends with the connection.
  template <class F>
  Connection WhenInit(F goOn) {
    if (!fIsInit) return OnInit.addOnce(std::move(goOn));
    goOn();
    return {};
  }

 protected:
  void DispatchInit() {
    if (std::exchange(fIsInit, true)) return;
    OnInit.dispatch();
  }

 private:
  bool fIsInit = false;
};

}  // namespace base
