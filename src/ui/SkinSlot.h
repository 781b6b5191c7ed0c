// A place in a control where one of several skins is shown: the one for its state, or else the usual one.
#pragma once

#include <array>

#include "ui/UIControl.h"
#include "ui/layout/Axis.h"

namespace ui {

class SkinSlot {
 public:
  enum class For { ALL, DISABLED, FOCUSED };
  enum class Layer { BOTTOM, TOP };  // among the control's other children
  explicit SkinSlot(UIControl& owner, Layer layer = Layer::BOTTOM) : fOwner(owner), fLayer(layer) {}

  const Ref<DisplayObject>& Skin(For state = For::ALL) const { return fSkins[size_t(state)]; }
  void SetSkin(const Ref<DisplayObject>& skin, For state = For::ALL);  // the former one isn't disposed
  const PerAxis<double>& OwnSize() const { return fOwnSize; }          // of the usual one as it came, or NaN

  const Ref<DisplayObject>& Show(bool isFocused = false);  // gives the shown one, null for none
  void Fill(bool isFocused = false);                       // shows it, as large as the control

 private:
  bool Has(const Ref<DisplayObject>& skin) const {
    return std::find(fSkins.begin(), fSkins.end(), skin) != fSkins.end();
  }
  UIControl& fOwner;
  const Layer fLayer;
  std::array<Ref<DisplayObject>, 3> fSkins;
  PerAxis<double> fOwnSize{NAN, NAN};
};

}  // namespace ui
