// What stands over a thing of the world: a sign when it needs the player, a bar while something goes on in
// it.
#pragma once

#include "anvil/AnvilTimer.h"
#include "assets/DynamicSprite.h"
#include "iso/IsoSpriteAddon.h"
#include "platform/FrameClock.h"
#include "ui/ProgressBar.h"
#include "ui/text/Label.h"

namespace larch {

using namespace util;
using platform::Point;

struct UniverseObject;
class UniverseIso;

// The picture that a thing shows in this state; "" for none.
std::string SignOf(const UniverseObject& thing, const std::string& state);

// A square on the ground, from its farthest corner.
Ref<platform::DisplayObject> Ground(double edge, uint32_t colour);

// The ground of a thing whose picture hasn't come yet: so it can be pressed all the same.
class IsoPlot : public iso::IsoSpriteAddon {
 public:
  explicit IsoPlot(UniverseIso& owner) : fOwner(owner) {}
  void Construct() override;

 protected:
  void Released(iso::TouchEvent& event) override;

 private:
  UniverseIso& fOwner;
};

class Sign : public iso::IsoSpriteAddon {
 public:
  explicit Sign(UniverseIso& owner) : fOwner(owner) {}
  void OnOwnerAddedToLayer() override;

 protected:
  UniverseIso& fOwner;
};

// Pressing it is pressing the thing. In a page it hops as long as it is in view.
class IsoIndicator : public Sign, public platform::Animatable {
 public:
  explicit IsoIndicator(UniverseIso& owner);
  void Construct() override;
  void SetPicture(const std::string& name);

  void advanceTime(double seconds) override;
  void render(platform::Painter& painter) override;

 protected:
  void Released(iso::TouchEvent& event) override;

 private:
  const Ref<assets::DynamicSprite> fPicture;
  std::string fShown;
  double fTime = 0;
  uint64_t fLastDrawn = 0;
};

class IsoProgressBar : public Sign, public platform::Animatable {
 public:
  // Of a place in the building, or of the whole building.
  explicit IsoProgressBar(UniverseIso& owner, const Ref<anvil::AnvilTimer>& slot = nullptr);
  void Construct() override;
  void SetPlace(const Point& ofPet);

  void advanceTime(double seconds) override;

 private:
  double Progress(const UniverseObject& thing) const;
  std::string Text(const UniverseObject& thing) const;

  const Ref<anvil::AnvilTimer> fSlot;
  const int fLength;
  const Ref<ui::ProgressBar> fBar = Make<ui::ProgressBar>();
  const Ref<ui::Label> fText = Make<ui::Label>();
};

}  // namespace larch
