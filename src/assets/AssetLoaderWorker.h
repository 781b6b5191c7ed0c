// Fetches and reads pictures on another thread, so that the player's own gets finished pixels. The two sides
// share nothing but messages. The game starts no such thread so far.
#pragma once

#include "assets/Asset.h"

namespace assets {

class AssetLoaderWorker : public Object {
 public:
  // One text for each picture; the address holds no "|".
  static std::string Request(const std::string& url, ClipPolicy clip, HitTestPolicy hitTest);
  void HandleRequest(const std::string& request);

  // Comes only when the picture could be loaded. AssetManager::HandleWorkerAnswer() takes it.
  Signal<const Var&> OnAnswer;
  static Ref<BitmapAtlas> ReadAnswer(const Var& answer);  // throws for other messages

 private:
  struct Running {
    Ref<AssetLoader> loader;
    Connection onFinished;
  };
  std::map<std::string, Running> fRunning;  // by address
};

}  // namespace assets
