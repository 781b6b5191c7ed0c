// A runner in its lane, as the player sees it: its clip and what it carries. It stands where the runner is;
// the ground under its feet is at y 0.
//
// An edition may show it otherwise, by GameSettings::MakeRaceUnit.
#pragma once

#include "assets/DynamicClip.h"
#include "larch/parts/Particles.h"
#include "larch/racerules/RaceRunner.h"
#include "platform/display/Container.h"

namespace larch {

using assets::DynamicClip;

class RaceUnit : public platform::Sprite {
 public:
  explicit RaceUnit(const RaceRunner& runner) : fPet(runner.Pet()), fBoosters(runner.Boosters()) {}
  void Construct() override;

  static std::string PictureUrl(const PlayerUnit& pet);

  virtual void Run();                             // the race begins
  virtual void Follow(const RaceRunner& runner);  // every tick
  void Spark(double boost);                       // a press has counted, for so many seconds

 protected:
  // Where its parts are, in reference pixels.
  struct Shape {
    double body;               // its upper edge
    platform::Point boosters;  // the corner of what it carries
    platform::Point rocket, smoke, sparks;
    Literal sparkName;
    double sparkScale;
    double sparkTime;  // of a boost
  };
  virtual Shape GetShape() const;
  virtual void AddRunner() { AddClip(PictureUrl(*fPet)); }
  Ref<DynamicClip> AddClip(const std::string& url, const std::string& frames = "");

  const Ref<PlayerUnit> fPet;

 private:
  Ref<ParticleSystem> AddParticles(Literal name, const platform::Point& at, double scale = 1);

  const std::vector<int> fBoosters;
  std::vector<Ref<DynamicClip>> fClips;
  Ref<ParticleSystem> fSparks, fFlame;  // the flame while the rocket burns
};

}  // namespace larch
