// The whole track of a level in a strip of small tiles, one for each element tile.
#pragma once

#include "larch/racerules/RaceTrackSpec.h"
#include "platform/display/Container.h"

namespace larch {

class MiniMap : public platform::Sprite {
 public:
  explicit MiniMap(Ref<RaceTrackSpec> track) : fTrack(std::move(track)) {}
  void Construct() override;

 private:
  const Ref<RaceTrackSpec> fTrack;
};

}  // namespace larch
