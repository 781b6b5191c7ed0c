// An entity of the world that holds display objects, such as a bar or a sign over a building.
#pragma once

#include "iso/IIsoDisplay.h"
#include "platform/display/Container.h"

namespace iso {

class IsoSpriteAddon : public platform::Container, public IIsoDisplay {
 public:
  DisplayObject& View() override { return *this; }

 protected:
  // Call Measure() when its content has grown: it is drawn only where that can be seen.
  void DoDispose() override {
    EndOnLayer();
    Container::DoDispose();
  }
};

}  // namespace iso
