#include "iso/IsoDisplay.h"

#include "platform/display/Painter.h"

namespace iso {

assets::PictureOptions IsoDisplay::WorldPicture() {
  return {.Priority = 5,
          .ClipPolicy = assets::ClipPolicy::TIGHT,
          .HitTestPolicy = assets::HitTestPolicy::SAMPLING};
}

std::string IsoDisplay::name() const {
  const std::string given = DynamicClip::name();
  if (!given.empty() || !GetAsset()) return given;
  return GetAsset()->Url() + (AtlasId() ? "_" + *AtlasId() : "");
}

void IsoDisplay::SetClipRect(const std::optional<Rect>& onStage) {
  fClipRect = onStage;
  Changed();
}

void IsoDisplay::render(platform::Painter& painter) {
  if (fClipRect) painter.clip(getMatrix(nullptr).inverted().boundsOf(*fClipRect));
  DynamicClip::render(painter);
}

void IsoDisplay::SetIsMirrored(bool value) {
  if (std::exchange(fIsMirrored, value) != value) Mirror();
}

void IsoDisplay::Mirror() {
  setPivotX(fIsMirrored ? texture()->width() : 0);
  setScaleX(fIsMirrored ? -std::abs(scaleX()) : std::abs(scaleX()));
}

void IsoDisplay::setScaleX(double value) {
  if (value == scaleX()) return Measure();
  DynamicClip::setScaleX(value);
  Measure();
}

void IsoDisplay::setScaleY(double value) {
  DynamicClip::setScaleY(value);
  Measure();
}

void IsoDisplay::DoOnRender() {
  if (fIsMirrored) Mirror();
  Measure();
}

void IsoDisplay::DoDispose() {
  EndOnLayer();
  DynamicClip::DoDispose();
}

}  // namespace iso
