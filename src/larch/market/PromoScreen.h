// A picture that promises something, and the button to get it.
#pragma once

#include "larch/market/OnlineScreen.h"

namespace larch {

class PromoScreen : public OnlineScreen {
 public:
  PromoScreen(std::string pictureUrl, std::string caption, std::function<void()> take)
      : fPictureUrl(std::move(pictureUrl)), fCaption(std::move(caption)), fTake(std::move(take)) {}

 protected:
  void Initialize() override;

 private:
  const std::string fPictureUrl, fCaption;
  const std::function<void()> fTake;
};

}  // namespace larch
