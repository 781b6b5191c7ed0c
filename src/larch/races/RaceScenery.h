// The track of a race as it is seen from the side: sky and stands, the ground with its lines, and nine lanes.
// Runners have every second lane; what grows and lies about stands between them.
#pragma once

#include "larch/racerules/RaceTrackSpec.h"
#include "platform/display/Container.h"

namespace larch {

class RaceScenery : public platform::Sprite {
 public:
  explicit RaceScenery(Ref<RaceTrackSpec> track) : fTrack(std::move(track)) {}
  void Construct() override;

  static std::string CoreUrl();                   // with the words that are called out
  static std::vector<std::string> PictureUrls();  // all that it shows

  const Ref<platform::Sprite>& Lane(size_t number) const { return fLanes.at(number); }
  void ShowInFront(const std::vector<size_t>& lanes);  // of all others; {}: the nearer hides the farther
  void LookAt(int way);  // what is so far along, in reference pixels, comes to the left edge

 private:
  void AddStands(double width);
  void AddGround();
  void AddProps(int element, double x);

  const Ref<RaceTrackSpec> fTrack;
  Ref<platform::Sprite> fSky, fField;  // the sky moves slower
  std::vector<Ref<platform::Sprite>> fLanes;
};

}  // namespace larch
