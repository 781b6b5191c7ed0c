#include "platform/display/RenderTexture.h"

#include "platform/display/PixelPage.h"

namespace platform {

static Ref<PixelPage> BlankPage(double width, double height, double scale) {
  const int w = int(std::ceil(width * scale)), h = int(std::ceil(height * scale));
  if (w < 1 || h < 1 || w > Texture::kMostPixels || h > Texture::kMostPixels)
    throw std::invalid_argument("A texture to draw on has 1 to 2048 pixels a side");
  return Make<PixelPage>(w, h);
}

RenderTexture::RenderTexture(double width, double height, double scale)
    : Texture(BlankPage(width, height, scale), width, height, scale) {}

void RenderTexture::Construct() {
  Texture::Construct();
  Keep(Painter::Current().onGpu.add([this] { onLost.dispatch(); }));
  clear();
}

void RenderTexture::clear() {
  paint(0, [] {});
}

void RenderTexture::draw(DisplayObject& object) {
  paint({}, [&] {
    Painter& painter = Painter::Current();
    painter.setMatrix({density().x, 0, 0, density().y, 0, 0});
    painter.draw(object);
  });
}

const GpuTexture& RenderTexture::onGpu() const { return page()->on(*Painter::Current().gpu()); }

void RenderTexture::paint(std::optional<uint32_t> background, const Painter::Content& content) {
  Painter& painter = Painter::Current();
  if (!canDraw() || !painter.gpu()) return;
  const GpuTexture& texture = page()->on(*painter.gpu());
  painter.paint({&texture, texture.width(), texture.height()}, background, content);
  DisplayObject::Changed();
}

}  // namespace platform
