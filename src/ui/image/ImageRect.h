// An image on whole pixels that may show a part of its picture only.
#pragma once

#include "platform/display/Image.h"
#include "ui/UIControl.h"

namespace ui {

class ImageRect : public platform::Image {
 public:
  explicit ImageRect(const Ref<platform::Texture>& texture) : Image(texture) {}
  void Construct() override { setSmoothing("none"); }

  void setX(double value) override { Image::setX(ToInt32(value)); }
  void setY(double value) override { Image::setY(ToInt32(value)); }
  bool snapToPixels() const { return fSnapToPixels; }
  void setSnapToPixels(bool value);

  // What is shown, in the image's own units; its corner stands where the image is.
  const std::optional<Rect>& scrollRect() const { return fScrollRect; }
  void setScrollRect(std::optional<Rect> rect);

  void render(platform::Painter& painter) override;

 protected:
  Rect ownBounds() const override;

 private:
  std::optional<Rect> fScrollRect;
  bool fSnapToPixels = true;
};

}  // namespace ui
