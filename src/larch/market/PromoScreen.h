// A picture that promises something, the button to get it, and perhaps what to know before.
#pragma once

#include "larch/market/OnlineScreen.h"

namespace larch {

class PromoScreen : public OnlineScreen {
 public:
  PromoScreen(std::string pictureUrl, std::string caption, std::function<void()> take, std::string note)
      : fPictureUrl(std::move(pictureUrl)),
        fCaption(std::move(caption)),
        fNote(std::move(note)),
        fTake(std::move(take)) {}

 protected:
  void Initialize() override;

 private:
  const std::string fPictureUrl, fCaption, fNote;
  const std::function<void()> fTake;
};

}  // namespace larch
