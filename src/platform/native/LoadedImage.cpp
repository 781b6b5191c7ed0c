/*
 * Starts loading the picture as soon as the object is constructed. The decoded bitmap then becomes
 * its texture, while a failed request and data that can't be decoded both end in the same error
 * signal, as text.
 */
#include "platform/native/LoadedImage.h"

#include "platform/data/Picture.h"

namespace platform {

void LoadedImage::Construct() {
  Image::Construct();
  SetNaturalSize(0, 0);
  Keep(fLoader->onComplete.add([this] { Show(); }));
  Keep(fLoader->onError.add([this](const HttpError& error) { onError.dispatch(error.message); }));
  fLoader->load({fUrl});
}

void LoadedImage::Show() {
  const Result<Ref<Bitmap>> picture = DecodePicture(fLoader->data());
  if (!picture) return onError.dispatch(picture.error);
  setTexture(Make<Texture>(*picture));
  onComplete.dispatch();
}

void LoadedImage::DoDispose() {
  fLoader->close();
  Image::DoDispose();
}

}  // namespace platform
