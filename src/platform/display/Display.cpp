#include "platform/display/Display.h"

#include <chrono>

#include "platform/Device.h"
#include "platform/Runtime.h"
#include "platform/native/NativeStage.h"

namespace platform {

void Display::start(const Rect& viewPort, RootFactory makeRoot, bool isMultiTouch) {
  fViewPort = viewPort;
  fStage = Make<Stage>(viewPort.width, viewPort.height);
  fTouches = Make<Touches>(fStage);
  fTouches->setKind({Device::Current().isInPage, isMultiTouch});
  fTicks = Runtime::Current().onTick.add([this] { fTouches->refresh(); });
  Runtime::Current().post([this, makeRoot = std::move(makeRoot)] {
    TellOfContext();
    fGpus = Painter::Current().onGpu.add([this] { TellOfContext(); });
    const Ref<DisplayObject> root = makeRoot();
    fStage->addChildAt(root, 0);
    onRootCreated.dispatch(*root);
  });
}

void Display::TellOfContext() {
  const Ref<Gpu>& gpu = Painter::Current().gpu();
  onContextCreated.dispatch(gpu ? gpu->description() : "none");
}

void Display::setViewPort(const Rect& viewPort) {
  fViewPort = viewPort;
  DisplayObject::Changed();
}

Point Display::toStage(const Point& inWindow) const {
  return {(inWindow.x - fViewPort.x) * fStage->width() / fViewPort.width,
          (inWindow.y - fViewPort.y) * fStage->height() / fViewPort.height};
}

void Display::DrawStages() {
  Painter& painter = Painter::Current();
  if (fStage) {
    painter.setMatrix({fViewPort.width / fStage->width(), 0, 0, fViewPort.height / fStage->height(),
                       fViewPort.x, fViewPort.y});
    painter.draw(*fStage);
  }
  painter.setMatrix({});
  painter.draw(*NativeStage::Current());
}

bool Display::draw() {
  Painter& painter = Painter::Current();
  if (fDrawn == DisplayObject::Changes() || !painter.gpu()) return false;
  using Clock = std::chrono::steady_clock;
  const Clock::time_point begin = Clock::now();
  ++fPictures;
  painter.resetStatistics();
  const NativeStage& window = *NativeStage::Current();
  painter.paint({nullptr, int(window.width()), int(window.height())}, Background(), [this] { DrawStages(); });
  fDrawn = DisplayObject::Changes();  // also those that the drawing itself made
  fFrame = {painter.statistics(), std::chrono::duration<double, std::milli>(Clock::now() - begin).count()};
  return true;
}

uint32_t Display::Background() const {
  return 0xFF000000 | (fStage ? fStage->colour() : NativeStage::Current()->colour());
}

Ref<Bitmap> Display::picture() {
  const NativeStage& window = *NativeStage::Current();
  return Painter::Current().picture(int(window.width()), int(window.height()), Background(),
                                    [this] { DrawStages(); });
}

Ref<Bitmap> Display::renderToBitmap(DisplayObject& object, int width, int height, const Matrix& projection,
                                    std::optional<uint32_t> background) {
  Painter& painter = Painter::Current();
  const uint32_t colour = background ? 0xFF000000 | *background : 0;
  return painter.picture(width, height, colour, [&] {
    painter.setMatrix(projection);
    object.render(painter);
  });
}

}  // namespace platform
