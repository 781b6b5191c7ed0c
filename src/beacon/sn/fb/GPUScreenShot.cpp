#include "beacon/sn/fb/GPUScreenShot.h"

#include "platform/data/BitmapFilter.h"
#include "platform/data/Encoding.h"
#include "platform/data/Picture.h"
#include "platform/display/Display.h"

namespace beacon {

using platform::Display;

constexpr double kScale = 0.25, kBlur = 2;

std::string GPUScreenShot() {
  std::string text;
  Guard(Log::LEVEL_WARNING, "Failed to generate GPU ScreenShot, error=", [&] {
    const Display& display = Display::Current();
    platform::Stage& stage = *display.stage();
    const platform::Rect& area = display.viewPort();
    const double scale = kScale * display.contentScaleFactor();
    const Ref<platform::Bitmap> picture =
        Display::renderToBitmap(stage, ToInt32(kScale * area.width), ToInt32(kScale * area.height),
                                {scale, 0, 0, scale, 0, 0}, stage.colour());
    platform::Blur(*picture, kBlur, kBlur, 3);
    text = platform::Base64(platform::EncodeJpeg(*picture));
  });
  return text;
}

}  // namespace beacon
