// A picture from an address. Until it has arrived, and when it never does, it has no size.
#pragma once

#include "platform/display/Image.h"
#include "platform/net/Loader.h"

namespace platform {

class LoadedImage : public Image {
 public:
  explicit LoadedImage(std::string url) : Image(Texture::Empty()), fUrl(std::move(url)) {}
  void Construct() override;

  Signal<> onComplete;
  Signal<const std::string&> onError;

 protected:
  void DoDispose() override;

 private:
  void Show();
  std::string fUrl;
  Ref<Loader> fLoader = Make<Loader>();
};

}  // namespace platform
