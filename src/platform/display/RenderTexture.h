// A texture to draw on.
//
//   Ref<RenderTexture> veil = Make<RenderTexture>(800, 600);
//   veil->clear();
//   veil->draw(*background);
//   veil->draw(*hole);  // with BlendMode::ERASE
#pragma once

#include "platform/display/Painter.h"
#include "platform/display/Texture.h"

namespace platform {

class RenderTexture : public Texture {
 public:
  RenderTexture(double width, double height, double scale = 1);  // at most 2048 pixels a side
  void Construct() override;

  void clear();
  void draw(DisplayObject& object);  // over what is there, in the object's place
  void paint(std::optional<uint32_t> background, const Painter::Content& content);

  const GpuTexture& onGpu() const;  // while there is one

  Signal<> onLost;  // the GPU has forgotten the picture: draw it again
};

}  // namespace platform
