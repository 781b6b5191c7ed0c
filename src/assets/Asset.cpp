#include "assets/Asset.h"

#include "assets/AssetManager.h"
#include "base/RNG.h"
#include "core/SystemCore.h"

namespace assets {

using platform::Runtime;

constexpr int VOLATILE_GC_TIMER = 2000;  // ms

AtlasFileOptions Asset::Reading(std::string_view clipPolicy, std::string_view hitTestPolicy) {
  return {.IsCropped = clipPolicy == CLIP_TIGHT,
          .HitSampling = hitTestPolicy == HIT_TEST_EXACT      ? 1
                         : hitTestPolicy == HIT_TEST_SAMPLING ? 0.25
                                                              : 0};
}

Asset::Asset(const std::string& url, const PictureOptions& options)
    : fLoader(Make<AssetLoader>(core::SystemCore::ConvertUrl(url),
                                Reading(options.ClipPolicy, options.HitTestPolicy))),
      fCachePolicy(options.CachePolicy),
      fPriority(options.Priority < 0 ? 5 : std::min(options.Priority, 10)) {}

void Asset::Construct() {
  Object::Construct();
  InstanceCounter::Register(*this);
  Keep(fLoader->OnFinished.add([this](const Ref<BitmapAtlas>& atlas) { Finish(atlas); }));
  Keep(fLoader->OnProgress.add(
      [this](int64_t loaded, int64_t total) { OnLoadProgress.dispatch(*this, loaded, total); }));
}

void Asset::AddTarget(const Ref<ITextureReceiver>& receiver, Connection& use) {
  const auto target = std::make_shared<Target>();
  target->asset = RefTo(this);
  target->receiver = receiver;
  fTargets.push_back(target);
  use = Connection(target);
  if (IsLoaded()) Deliver(*target);
}

void Asset::Target::Drop() {
  const Ref<Asset> left = asset.lock();
  if (!left) return;
  std::erase_if(left->fTargets, [](const std::shared_ptr<Target>& target) { return !target->connected; });
  left->Release();
}

// Each step may show something else or dispose the receiver, which ends its place here.
void Asset::Deliver(Target& target) {
  Guard(Log::LEVEL_ERROR, "Failed to show Asset Url=" + Url() + ", e=", [&] {
    const Ref<ITextureReceiver> receiver = target.receiver.lock();
    const std::optional<std::string>& id = receiver->AtlasId();
    if (receiver->Animated())
      receiver->SetFrames(id && IsAtlas() ? AtlasItems(*id) : std::vector<std::string>());
    if (target.connected && (id || !IsAtlas())) {
      if (!FrameOf(*receiver))
        throw std::invalid_argument("The Id=" + receiver->FrameId() + " was not found in Atlas");
      Refresh(*receiver);
    }
    if (target.connected) receiver->DoOnLoaded();
  });
}

const AtlasFrame* Asset::FrameOf(const ITextureReceiver& receiver) const {
  if (!fAtlas) return nullptr;
  return IsAtlas() ? fAtlas->Find(receiver.FrameId()) : &fAtlas->Frames().front();
}

void Asset::Refresh(ITextureReceiver& receiver) {
  if (const AtlasFrame* frame = FrameOf(receiver)) receiver.SetTexture(fAtlas->GetTexture(*frame));
}

bool Asset::hitTest(const Point& inPicture, const ITextureReceiver& receiver) const {
  const AtlasFrame* frame = FrameOf(receiver);
  return frame && fAtlas->HitTest(*frame, inPicture);
}

std::span<const AtlasFrame> Asset::FramesWith(const std::string& id) const {
  if (!fAtlas) return {};
  return fAtlas->FramesWith(IsAtlas() ? id : "");
}

Ref<Texture> Asset::GetTexture(const std::string& id) const {
  const std::span<const AtlasFrame> frames = FramesWith(id);
  return frames.empty() ? nullptr : fAtlas->GetTexture(frames.front());
}

std::vector<Ref<Texture>> Asset::GetTextures(const std::string& id) const {
  std::vector<Ref<Texture>> textures;
  for (const AtlasFrame& frame : FramesWith(id)) textures.push_back(fAtlas->GetTexture(frame));
  return textures;
}

std::vector<std::string> Asset::AtlasItems(const std::string& prefix) const {
  std::vector<std::string> names;
  if (IsAtlas())
    for (const AtlasFrame& frame : FramesWith(prefix)) names.push_back(frame.name);
  return names;
}

std::vector<std::string> Asset::GetUniqueItems(const std::string& splitter) const {
  std::vector<std::string> stems;
  for (const std::string& name : AtlasItems()) {
    std::string stem = name.substr(0, name.find(splitter));
    if (std::find(stems.begin(), stems.end(), stem) == stems.end()) stems.push_back(std::move(stem));
  }
  return stems;
}

Ref<Bitmap> Asset::Image() const {
  const std::span<const AtlasFrame> frames = FramesWith("");
  return frames.empty() ? nullptr : fAtlas->GetBitmap(frames.front());
}

std::vector<Ref<Bitmap>> Asset::Bitmaps() const {
  return fAtlas ? fAtlas->ToBitmapDataList() : std::vector<Ref<Bitmap>>();
}

void Asset::SetStoreBitmaps(bool value) {
  fStoresBitmaps = value;
  if (fAtlas) fAtlas->StoreBitmaps = value;
}

void Asset::Finish(const Ref<BitmapAtlas>& atlas) {
  const Ref<Asset> self = RefTo(this);
  fLoader->Close();
  fAtlas = atlas;
  fHasFailed = !atlas;
  if (atlas) {
    atlas->StoreBitmaps = fStoresBitmaps;
    atlas->Source = "A.Url=" + Url();
    for (const std::shared_ptr<Target>& target : std::vector(fTargets))
      if (target->connected) Deliver(*target);
  }
  const std::vector<Callback> callbacks = std::exchange(fCallbacks, {});
  for (const Callback& callback : callbacks)
    Guard(Log::LEVEL_ERROR,
          "Failed to hand over Asset Url=" + Url() + ", e=", [&] { callback(IsLoaded(), *this); });
  AssetManager::HandleFinished(self, bool(atlas));
  OnFinished.dispatch(bool(atlas), *this);
  if (!callbacks.empty()) Release();
}

// Somebody asks for it, and it stays as long as the most patient one says.
void Asset::Want(const PictureOptions& options) {
  Runtime::Current().clearTimeout(std::exchange(fRelease, 0));
  if (fCachePolicy == CACHE_NONE || options.CachePolicy == CACHE_PERSISTENT)
    fCachePolicy = options.CachePolicy;
  if (!options.SecondaryTarget) return;
  ForgetSecondaryTargets(options.SecondaryTarget);
  fSecondaryTargets.push_back(options.SecondaryTarget);
}

// That are gone, or this one.
void Asset::ForgetSecondaryTargets(const Ref<Object>& one) {
  std::erase_if(fSecondaryTargets, [&](const Weak<Object>& target) {
    const Ref<Object> living = target.lock();
    return !living || living->isDisposed() || living == one;
  });
}

void Asset::Release(bool hasWaited) {
  Runtime::Current().clearTimeout(std::exchange(fRelease, 0));
  if (isDisposed() || IsUsed() || fCachePolicy == CACHE_PERSISTENT) return;
  AssetManager::Cancel(*this);
  fLoader->Close();
  ForgetSecondaryTargets();
  const bool isHeld = !fSecondaryTargets.empty();
  if (!isHeld && (hasWaited || fCachePolicy == CACHE_NONE)) return AssetManager::Destroy(*this);
  fRelease =
      Runtime::Current().setTimeout(VOLATILE_GC_TIMER + (isHeld ? 0 : base::RNG::GetRandomInt(0, 1000)),
                                    WhileAlive(this, [this, isHeld] { Release(!isHeld); }));
}

void Asset::DoDispose() {
  Runtime::Current().clearTimeout(std::exchange(fRelease, 0));
  fLoader->Close();
  if (fAtlas) std::exchange(fAtlas, nullptr)->dispose();
}

}  // namespace assets
