// A picture that promises something, and the button to get it.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class PromoScreen : public Screen {
 public:
  PromoScreen(std::string pictureUrl, std::string caption, std::function<void()> take)
      : fPictureUrl(std::move(pictureUrl)), fCaption(std::move(caption)), fTake(std::move(take)) {}
  void Construct() override;

 protected:
  void Initialize() override;

 private:
  const std::string fPictureUrl, fCaption;
  const std::function<void()> fTake;
};

}  // namespace larch
