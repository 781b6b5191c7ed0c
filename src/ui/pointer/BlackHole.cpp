#include "ui/pointer/BlackHole.h"

#include "platform/Runtime.h"
#include "platform/display/Stage.h"

namespace ui {

using platform::BlendMode, platform::Image, platform::Quad, platform::RenderTexture, platform::Runtime,
    platform::Texture;

constexpr int kSharpness = 128;  // pixels of the circle's radius

BlackHole::BlackHole(uint32_t rgb, double alpha, double width, double height, int radius, bool followsStage)
    : Image(Texture::Empty()),
      fVeil(Make<Quad>(width, height, rgb)),
      fHole(Make<Image>(Texture::Circle(kSharpness))),
      fFollowsStage(followsStage),
      fRadius(radius) {
  fVeil->setAlpha(alpha);
  fHole->setBlendMode(BlendMode::ERASE);
}

void BlackHole::Construct() {
  Image::Construct();
  Resize(fVeil->width(), fVeil->height());
  if (!fFollowsStage) return;
  Keep(onAddedToStage.add([this] {
    const auto follow = [this] { Resize(stage()->width(), stage()->height()); };
    fResize = stage()->onResize.add(follow);
    follow();
  }));
  Keep(onRemovedFromStage.add([this] { fResize = {}; }));
}

// A stage larger than a texture is drawn coarser.
void BlackHole::Resize(double width, double height) {
  const double scale = std::min(1.0, Texture::kMostPixels / std::max(width, height));
  fVeil->setWidth(width);
  fVeil->setHeight(height);
  fPicture = Make<RenderTexture>(width, height, scale);
  fLost = fPicture->onLost.add([this] { Draw(); });
  setTexture(fPicture);
  Draw();
}

void BlackHole::Draw() {
  fHole->setWidth(2 * fRadius);
  fHole->setHeight(2 * fRadius);
  fHole->setX(fCentre.x - fRadius);
  fHole->setY(fCentre.y - fRadius);
  fPicture->clear();
  fPicture->draw(*fVeil);
  fPicture->draw(*fHole);
}

void BlackHole::SetHoleTarget(const Point& centre) {
  if (fCentre == centre) return;
  fCentre = centre;
  Draw();
}

void BlackHole::SetHoleRadius(int radius) {
  if (fRadius == radius) return;
  fRadius = radius;
  Draw();
}

void BlackHole::SetHelperTarget(const std::string& helperId, double offsetX, double offsetY) {
  fHelperId = helperId;
  fOffset = {offsetX, offsetY};
  platform::FrameClock& clock = Runtime::Current().frames();
  if (fHelperId.empty()) return clock.remove(*this);
  clock.add(RefTo(this), 20);
  advanceTime(0);
}

void BlackHole::advanceTime(double) {
  const std::optional<Rect> place = PlaceOnStage(FindTarget(fHelperId));
  if (place)
    SetHoleTarget({double(ToInt32(place->x + place->width / 2 + fOffset.x)),
                   double(ToInt32(place->y + place->height / 2 + fOffset.y))});
}

Ref<DisplayObject> BlackHole::hitTest(const Point& local, bool forTouch) {
  const bool isInHole = std::hypot(local.x - fCentre.x, local.y - fCentre.y) < fRadius;
  return isInHole ? nullptr : Image::hitTest(local, forTouch);
}

void BlackHole::DoDispose() {
  fResize = {};
  fLost = {};
  Runtime::Current().frames().remove(*this);
  Image::DoDispose();
  fPicture->dispose();
}

}  // namespace ui
