// A picture that stands at once, empty, and is filled when its file has arrived.
//
//   Make<DynamicSprite>(SystemCore::CDNUrl() + "!w/expand-gfx.pak");
//   Make<DynamicSprite>("ui", "icon-padlock");  // a frame of a named atlas; "ui|icon-padlock" says the same
//
// What is in memory already is shown, and its callbacks are called, before Make() or Set() returns.
#pragma once

#include "assets/Asset.h"
#include "platform/display/Image.h"

namespace assets {

using platform::DisplayObject;

class DynamicSprite : public platform::Image, public ITextureReceiver {
 public:
  using Id = std::optional<std::string>;  // without one an atlas shows nothing

  explicit DynamicSprite(const std::string& url = "", const Id& id = {}, const PictureOptions& options = {});

  // Shows another picture; the same one again changes nothing. Until it has come the sprite is empty, or
  // shows what it showed before.
  enum class Meanwhile { EMPTY, FORMER };
  void Set(const std::string& url, const Id& id = {}, const PictureOptions& options = {},
           Meanwhile meanwhile = Meanwhile::EMPTY);
  static constexpr Literal SAME_URL = "$$$$$$$$$$$$$$$$$$$$$$$$$$$$";  // the last file, with another frame
  virtual void Clear();

  bool HasContent() const;                     // shows a picture
  bool IsLoaded() const { return fIsLoaded; }  // the file has come, whatever it shows
  const Ref<Asset>& GetAsset() const { return fAsset; }

  // A width or height that was set holds for every picture that comes; 0 takes that back. While there is a
  // scale other than 1, that holds instead.
  void setWidth(double value) override;
  void setHeight(double value) override;
  double Scale() const { return fScale; }
  void SetScale(double value);
  // It stands on whole units.
  void setX(double value) override { Image::setX(ToInt32(value)); }
  void setY(double value) override { Image::setY(ToInt32(value)); }

  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  Ref<DisplayObject> ForceHitTest(const Point& local);  // also while it is invisible or untouchable

  using Listener = std::function<void(DynamicSprite& sprite)>;
  Listener OnRender;        // after every change of the texture
  Listener OnLoad;          // its file has come
  Listener OnBeginLoading;  // another one was asked for
  Var Data;                 // the owner's own

  // Of an atlas that the AssetManager knows by name.
  static Ref<DynamicSprite> Get(const std::string& name, const Id& id = {},
                                const Ref<Object>& secondaryTarget = nullptr);  // throws for an unknown name
  static Ref<Texture> GetAtlasTexture(const std::string& name, const std::string& id);  // null with a warning

  void Construct() override;

  const Id& AtlasId() const override { return fAddress.id; }
  bool Animated() const override { return false; }
  void SetFrames(const Frames& frames) override { TakeFrames(frames); }
  void DoOnLoaded() override;

 protected:
  void DoDispose() override;
  virtual void OnLoaded() {}
  virtual void DoOnRender() {}

  virtual void SetTexture(const Ref<Texture>& texture);
  const Frames& GetFrames() const { return fFrames; }
  void TakeFrames(const Frames& frames, size_t shown = 0);
  void ShowFrame(size_t frame);  // the first one instead of one that isn't there

 private:
  struct Address {
    std::string url;
    Id id;
    friend bool operator==(const Address&, const Address&) = default;
  };
  static Address Split(const std::string& url, const Id& id);
  void Request(const Ref<Object>& secondaryTarget);
  void Leave();
  void Fit();

  Address fAddress;
  std::string fFormerUrl;  // the last one that was given; Clear() keeps it
  PictureOptions fOptions;
  Ref<Asset> fAsset;
  Frames fFrames;
  size_t fFrame = 0;            // the one shown
  Connection fUse, fFormerUse;  // the latter while a former picture is shown
  double fScale = 1;
  int fExplicitWidth = -1, fExplicitHeight = -1;  // -1 = never set, 0 = the texture's own
  bool fIsLoaded = false;
};

}  // namespace assets
