// What an entity of the world carries: it hears of the entity's layer and moves.
#pragma once

namespace iso {

class IIsoDisplay;

class IComponent {
 public:
  virtual ~IComponent() = default;
  virtual void OnSetup(IIsoDisplay& owner) = 0;
  virtual void OnOwnerAddedToLayer() {}
  virtual void OnOwnerMoved() {}
  virtual void OnOwnerRemovedFromLayer() {}
  virtual void OnRemove() {}  // it is taken from its owner
};

}  // namespace iso
