// The feed screen with the pet on the left and its description on the right.
#pragma once

#include "larch/pets/FeedScreen.h"

namespace hm {

class HMFeedScreen : public larch::FeedScreen {
 public:
  using FeedScreen::FeedScreen;

 protected:
  void InitializeBackground() override;
  void Initialize() override;
  void Draw() override;

 private:
  larch::Ref<larch::DynamicSprite> fFood;  // beside the amount
};

}  // namespace hm
