// A line of text to type in. The native stage's own field does the work, and lies unseen over the control
// while it has the keyboard. What it looks like is drawn here, so that it moves, fades and is covered like
// any control.
#pragma once

#include "platform/native/InputField.h"
#include "ui/text/ITextEditor.h"

namespace ui {

class NativeTextEditor : public ITextEditor {
 public:
  // Each is also a property of that name.
  struct Look {
    std::string FontFamily;
    int FontSize = 12;
    uint32_t Color = 0;
    std::string Weight = "normal", Posture = "normal";  // "bold", "italic"
    std::string TextAlign = "start";                    // "center", "end"
    bool DisplayAsPassword = false, Editable = true;
    int MaxChars = std::numeric_limits<int>::max();
    std::string Restrict;  // "a-z0-9_"; "" allows all characters
  };
  void SetLook(const Look& look);

  std::string Text() const override { return fField->text(); }
  void SetText(const std::string& text) override;
  void SetFocus(std::optional<Point> at = {}) override;
  void SelectRange(int start, int end) override { fField->select(start, end); }

  void Construct() override;
  void render(platform::Painter& painter) override;
  const Properties& Table() const override;

 protected:
  void DoDispose() override;
  void Draw() override;

 private:
  bool HasFocus() const { return fField->visible(); }
  void Place();
  template <auto Member>
  static NamedProperty LookProperty(const char* name);

  const Ref<platform::InputField> fField = Make<platform::InputField>();
  Look fLook;
  double fScale = 1;  // the field's pixels in a unit
  bool fWaitsForFocus = false;
};

}  // namespace ui
