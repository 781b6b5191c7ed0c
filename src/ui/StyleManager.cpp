/*
 * Keeps a control's styles in the order they were added and applies them to it in that order.
 */
#include "ui/StyleManager.h"

namespace ui {

void StyleManager::Add(const Ref<IStyleProvider>& style) {
  if (!style || std::find(fStyles.begin(), fStyles.end(), style) != fStyles.end()) return;
  fStyles.push_back(style);
  style->ApplyStyle(fTarget);
}

void StyleManager::Remove(const Ref<IStyleProvider>& style) {
  if (std::erase(fStyles, style) > 0) ApplyAllStyles();
}

void StyleManager::Set(const Ref<IStyleProvider>& style) {
  // Emptied first, so that Add() doesn't skip a style that was already there.
  fStyles.clear();
  Add(style);
}

void StyleManager::ApplyAllStyles() {
  // Goes through a copy, so a style may change the list while it is applied.
  for (const Ref<IStyleProvider>& style : std::vector(fStyles)) style->ApplyStyle(fTarget);
}

}  // namespace ui
