// A text that may have a look of its own and may follow a value.
#pragma once

#include "ui/StyleManager.h"
#include "ui/text/BitmapTextRenderer.h"

namespace ui {

class Label : public BitmapTextRenderer {
 public:
  explicit Label(const std::string& caption = "") { SetText(caption); }
  void Construct() override;

  static Ref<IStyleProvider>& GlobalStyle();  // of all labels made from now on
  StyleManager& Styles() { return fStyles; }

 protected:
  void InitBind() override;  // to the text

 private:
  StyleManager fStyles{*this};
};

}  // namespace ui
