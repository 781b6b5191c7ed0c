// A picture file or a named atlas, shared by all that show it. The AssetManager makes it, and it goes when
// nobody has used it for a while.
#pragma once

#include "assets/AssetLoader.h"
#include "assets/ITextureReceiver.h"

namespace assets {

// How a picture is asked for. What is left out is the usual, or stays as it was.
struct PictureOptions {
  int Priority = -1;         // 0 to 10, 5 is the usual
  Literal CachePolicy = "";  // see Asset
  Literal ClipPolicy = "";
  Literal HitTestPolicy = "";
  Ref<Object> SecondaryTarget;  // as long as it lives the picture stays, too
};

class Asset : public Object {
 public:
  // What becomes of a picture that nobody uses: it goes at once, after two or three seconds, or never.
  static constexpr Literal CACHE_NONE = "cache-none", CACHE_VOLATILE = "cache-volatile",
                           CACHE_PERSISTENT = "cache-persistent";
  // A single picture may be cut to what can be seen, which takes less memory and looks the same.
  static constexpr Literal CLIP_NO_CLIPPING = "clip-no-clipping", CLIP_TIGHT = "clip-tight";
  // Touched is its rectangle, or only what is drawn: in steps of four pixels, or exactly.
  static constexpr Literal HIT_TEST_RECT = "hit-test-rect", HIT_TEST_SAMPLING = "hit-test-sampling",
                           HIT_TEST_EXACT = "hit-test-exact";

  using Callback = std::function<void(bool isLoaded, Asset& asset)>;

  const std::string& Url() const { return fLoader->Url(); }
  bool IsLoaded() const { return fAtlas != nullptr; }
  bool IsLoading() const { return fLoader->IsLoading(); }
  bool HasFailed() const { return fHasFailed; }
  Signal<bool, Asset&> OnFinished;                  // loaded, or failed for good
  Signal<Asset&, int64_t, int64_t> OnLoadProgress;  // loaded, total; the total may be 0

  // Serves a receiver now, if the picture is there, and whenever it arrives, as long as `use` lasts.
  void AddTarget(const Ref<ITextureReceiver>& receiver, Connection& use);
  void Refresh(ITextureReceiver& receiver);  // its present frame again
  bool hitTest(const Point& inPicture, const ITextureReceiver& receiver) const;

  // The first frame whose name begins with the id, or every one; null before the picture is there.
  Ref<Texture> GetTexture(const std::string& id = "") const;
  std::vector<Ref<Texture>> GetTextures(const std::string& id = "") const;
  bool IsAtlas() const { return fAtlas && !fAtlas->IsSingle(); }
  std::vector<std::string> AtlasItems(const std::string& prefix = "") const;
  std::vector<std::string> GetUniqueItems(const std::string& splitter) const;  // their names up to it

  // The pixels of the first picture in the file, or of each, at full size.
  Ref<Bitmap> Image() const;
  std::vector<Ref<Bitmap>> Bitmaps() const;
  void SetStoreBitmaps(bool value);  // false gives their memory back once they are textures

  int64_t MemoryUsed() const { return fAtlas ? fAtlas->MemoryUsed() : 0; }

  // For the manager, which alone makes assets.
  Asset(const std::string& url, const PictureOptions& options);
  void Construct() override;
  static AtlasFileOptions Reading(std::string_view clipPolicy, std::string_view hitTestPolicy);

 protected:
  void DoDispose() override;

 private:
  friend class AssetManager;

  // A place among the receivers; it is given up with the Connection.
  struct Target : Subscription {
    Weak<Asset> asset;
    Weak<ITextureReceiver> receiver;
    void Drop() override;
  };
  void Deliver(Target& target);
  std::span<const AtlasFrame> FramesWith(const std::string& id) const;
  const AtlasFrame* FrameOf(const ITextureReceiver& receiver) const;

  void Finish(const Ref<BitmapAtlas>& atlas);
  void Want(const PictureOptions& options);
  void ForgetSecondaryTargets(const Ref<Object>& one = nullptr);
  void Release(bool hasWaited = false);
  bool IsUsed() const { return !fTargets.empty() || !fCallbacks.empty(); }

  const Ref<AssetLoader> fLoader;
  Ref<BitmapAtlas> fAtlas;
  std::vector<std::shared_ptr<Target>> fTargets;  // in order of joining
  std::vector<Callback> fCallbacks;               // of direct loads
  std::vector<Weak<Object>> fSecondaryTargets;
  Literal fCachePolicy;
  int fPriority;
  uint32_t fRelease = 0;  // the timer
  bool fHasFailed = false, fStoresBitmaps = true;
};

}  // namespace assets
