// What stands around the world: header, footer, messages, quests, offers. Each part is one row in Hud.cpp,
// with how it is made and where it stands; one that fails is missing, and the others are there.
#pragma once

#include <array>

#include "platform/display/Container.h"

namespace larch {

using namespace util;

class Hud : public platform::Sprite {
 public:
  enum Part { HEADER, FOOTER, MESSAGES, QUESTS, OFFERS, CORNER, PARTS };  // from the bottom up

  void Construct() override;
  const Ref<platform::DisplayObject>& Get(Part part) const { return fParts[part]; }  // null for a missing one
  void Arrange();  // for the stage as it is now

 private:
  struct Row;
  static const Row kRows[PARTS];

  std::array<Ref<platform::DisplayObject>, PARTS> fParts;
};

}  // namespace larch
