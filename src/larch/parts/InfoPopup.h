// One message with one button, which closes the window around it.
#pragma once

#include "ui/Words.h"

namespace larch {

using namespace util;

class InfoPopup : public ui::Screen {
 public:
  InfoPopup(std::string message, std::string button, Ref<ui::DisplayObject> icon = nullptr)
      : fMessage(std::move(message)), fCaption(std::move(button)), fIcon(std::move(icon)) {}
  void Construct() override;

  std::function<void()> OnClick;  // before it closes

 protected:
  void Initialize() override;

 private:
  const std::string fMessage, fCaption;
  const Ref<ui::DisplayObject> fIcon;
};

// What a plain tooltip says, for callouts with the style LarchTheme::CALLOUT_BLUE.
class MinimalCallout : public ui::UIControl {
 public:
  explicit MinimalCallout(std::string text) : fText(std::move(text)) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  const std::string fText;
  Ref<ui::Label> fLabel;
};

}  // namespace larch
