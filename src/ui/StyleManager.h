// Looks that are applied to one control in order, each on top of the former.
#pragma once

#include "ui/UIControl.h"

namespace ui {

class IStyleProvider {
 public:
  virtual ~IStyleProvider() = default;
  virtual void ApplyStyle(UIControl& target) = 0;
};

class StyleManager {
 public:
  explicit StyleManager(UIControl& target) : fTarget(target) {}

  void Add(const Ref<IStyleProvider>& style);     // applies it at once; null and known ones are left out
  void Remove(const Ref<IStyleProvider>& style);  // applies the others again: nothing is taken back
  void Set(const Ref<IStyleProvider>& style);
  void ApplyAllStyles();

 private:
  UIControl& fTarget;
  std::vector<Ref<IStyleProvider>> fStyles;
};

}  // namespace ui
