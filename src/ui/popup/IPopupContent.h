// What a popup shows, when it wants to know its popup.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class Popup;

class IPopupContent {
 public:
  virtual ~IPopupContent() = default;
  Ref<Popup> PopupOwner() const { return fPopupOwner.lock(); }
  void SetPopupOwner(const Ref<Popup>& popup) { fPopupOwner = popup; }

 private:
  Weak<Popup> fPopupOwner;
};

}  // namespace ui
