// The GPU stage of one player: its place in the window, its touches and its picture.
//
//   Display& display = Display::Current();
//   display.start({0, 0, 800, 600}, [] { return Make<Desktop>(); });
//
// The root is made later, in a turn of its own; onRootCreated then tells. The native stage is drawn above.
#pragma once

#include "platform/data/Bitmap.h"
#include "platform/display/Painter.h"
#include "platform/display/Touches.h"

namespace platform {

class Display {
 public:
  static Display& Current() { return Context::Of<Display>(); }

  using RootFactory = std::function<Ref<DisplayObject>()>;
  void start(const Rect& viewPort, RootFactory makeRoot, bool isMultiTouch = false);
  Signal<const std::string&> onContextCreated;  // with the GPU's description; again after a lost context
  Signal<DisplayObject&> onRootCreated;

  // As large as the view port to begin with; null before start().
  const Ref<Stage>& stage() const { return fStage; }
  const Rect& viewPort() const { return fViewPort; }  // in the window, in pixels
  void setViewPort(const Rect& viewPort);
  double contentScaleFactor() const { return fViewPort.width / fStage->width(); }
  Point toStage(const Point& inWindow) const;
  Touches* touches() { return fTouches.get(); }  // null before start()

  // For the host, once a turn: false when nothing has changed and the last picture may stay.
  bool draw();
  uint64_t pictures() const { return fPictures; }  // that were drawn so far, with the one being drawn
  Ref<Bitmap> picture();                           // of the whole window, as drawn

  // A picture of an object's content, wherever the object itself stands; at any moment of a turn.
  static Ref<Bitmap> renderToBitmap(DisplayObject& object, int width, int height,
                                    const Matrix& projection = {}, std::optional<uint32_t> background = {});

  struct Frame {
    Painter::Statistics drawn;
    double milliseconds = 0;
  };
  const Frame& lastFrame() const { return fFrame; }

 private:
  void TellOfContext();
  void DrawStages();
  uint32_t Background() const;

  Ref<Stage> fStage;
  Ref<Touches> fTouches;
  Rect fViewPort;
  Connection fTicks, fGpus;
  uint64_t fPictures = 0;
  uint64_t fDrawn = 0;  // the changes that the last picture showed
  Frame fFrame;
};

}  // namespace platform
