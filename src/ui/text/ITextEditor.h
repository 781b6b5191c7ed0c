// What can be typed in.
#pragma once

#include "ui/UIControl.h"

namespace ui {

class ITextEditor : public UIControl {
 public:
  virtual std::string Text() const = 0;
  virtual void SetText(const std::string& text) = 0;
  // Takes the keyboard, with the caret at a point of the editor, where SelectRange() has put it, or else
  // before the text.
  virtual void SetFocus(std::optional<Point> at = {}) = 0;
  // Counts 16-bit units; equal indices place the caret.
  virtual void SelectRange(int start, int end) = 0;

  Signal<ITextEditor&> OnChange, OnEnter, OnFocusIn, OnFocusOut;
};

}  // namespace ui
