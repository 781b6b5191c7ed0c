/*
 * Scales the numbers given for a part to the current density and passes them to its setters; a NAN
 * leaves that setter uncalled.
 */
#include "ui/At.h"

#include "core/SystemCore.h"

namespace ui {

void Place(platform::DisplayObject& part, const At& at) {
  const auto set = [&part](void (platform::DisplayObject::*setter)(double), double value) {
    if (!std::isnan(value)) (part.*setter)(core::SystemCore::Scaled(value));
  };
  set(&platform::DisplayObject::setX, at.x);
  set(&platform::DisplayObject::setY, at.y);
  set(&platform::DisplayObject::setWidth, at.width);
  set(&platform::DisplayObject::setHeight, at.height);
}

}  // namespace ui
