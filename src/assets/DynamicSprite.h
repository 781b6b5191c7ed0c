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

  // Atlases by name: a file, and how its pictures are asked for. What came with the program is there at once.
  static void RegisterLocalAtlas(const std::string& name, const Ref<Bitmap>& page,
                                 const platform::Xml& description,
                                 Literal hitTestPolicy = Asset::HIT_TEST_RECT, bool overrideScale = false);
  static void RegisterLocalContainerAtlas(const std::string& name, const Bytes& file,
                                          Literal hitTestPolicy = Asset::HIT_TEST_RECT);
  static Ref<Asset> RegisterAtlas(const std::string& name, const std::string& url,
                                  const PictureOptions& options = {},
                                  bool load = false);   // null if it isn't to load
  static Ref<Asset> GetAtlas(const std::string& name);  // null before it was asked for
  static Ref<DynamicSprite> Get(const std::string& name, const Id& id = {},
                                const Ref<Object>& secondaryTarget = nullptr);  // throws for an unknown name
  static Ref<Texture> GetAtlasTexture(const std::string& name, const std::string& id);  // null with a warning

  void Construct() override;

  const Id& AtlasId() const override { return fAddress.id; }
  const std::string& FrameId() const override;
  bool Animated() const override { return false; }
  void SetFrames(std::vector<std::string>) override {}
  void SetTexture(const Ref<Texture>& texture) override;
  void DoOnLoaded() override;

 protected:
  void DoDispose() override;
  virtual void OnLoaded() {}
  virtual void DoOnRender() {}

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
  Connection fUse, fFormerUse;  // the latter while a former picture is shown
  double fScale = 1;
  int fExplicitWidth = -1, fExplicitHeight = -1;  // -1 = never set, 0 = the texture's own
  bool fIsLoaded = false;
};

}  // namespace assets
