// Sparks, smoke and flames: many small pictures that fly out of one place, change and fade.
//
//   const Ref<ParticleSystem> smoke = Make<ParticleSystem>(*Xml::Parse(definition), texture);
//   smoke->emitter = {180, 210};
//   Runtime::Current().frames().add(smoke);  // its owner's part, from its making to its end
//   smoke->start(0.3);
//
// A definition is a document such as
//   <particles most="90" blending="add">
//     <life value="0.5" variance="0.2"/> <speed …/> <angle …/> <gravity value="0"/>
//     <size value="46" variance="14" end="8"/> <colour value="FFE08A" alpha="0.9" end="F2434F" endAlpha="0"/>
//   </particles>
// in seconds, pixels and pixels a second; the angle in degrees, 0 to the right, 90 upwards.
#pragma once

#include <limits>
#include <random>

#include "platform/FrameClock.h"
#include "platform/data/Xml.h"
#include "platform/display/DisplayObject.h"

namespace platform {

class Texture;

class ParticleSystem : public DisplayObject, public Animatable {
 public:
  ParticleSystem(const Xml& definition, Ref<Texture> texture);
  void Construct() override;

  Point emitter;  // in its own space
  void start(double seconds = std::numeric_limits<double>::infinity());
  void stop() { fTimeLeft = 0; }  // no new ones: the living die out
  bool isEmitting() const { return fTimeLeft > 0; }
  int count() const { return int(fParticles.size()); }

  void advanceTime(double seconds) override;
  void render(Painter& painter) override;

 protected:
  void DoDispose() override;
  Rect ownBounds() const override;

 private:
  struct Range {
    double value = 0, variance = 0, end = 0;
  };
  struct Shade {
    int rgb[3] = {255, 255, 255};
    double alpha = 1;
  };
  struct Particle {
    Point at, speed;
    double age, life, size, endSize;
    double part() const { return age / life; }
    double sizeNow() const { return size + (endSize - size) * part(); }
  };
  static Range ReadRange(const Xml& definition, std::string_view name);
  double Pick(const Range& range);
  void Emit();

  Ref<Texture> fTexture;
  Range fLife, fSpeed, fAngle, fGravity, fSize;
  Shade fBirth, fDeath;
  size_t fMost;
  std::vector<Particle> fParticles;
  std::minstd_rand fRandom;        // its own: the game's chances don't depend on what is drawn
  double fTimeLeft = 0, fDue = 0;  // seconds; particles that wait for their moment
};

}  // namespace platform
