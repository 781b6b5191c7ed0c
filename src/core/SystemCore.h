// What this run knows of its screen and its content: every floor above asks here. The start of the display
// sets the values, once.
//
// Layouts are written for the reference density; Scaled() turns their lengths into this screen's.
#pragma once

#include "core/UrlConverter.h"

namespace core {

class SystemCore {
 public:
  static constexpr Literal ASSET_TYPE_WEB = "w", ASSET_TYPE_MOBILE_MEDIUM = "m", ASSET_TYPE_MOBILE_HIGH = "h",
                           ASSET_TYPE_MOBILE_XTRA_HIGH = "xh", ASSET_TYPE_MOBILE_XTRA_XTRA_HIGH = "xxh";

  struct Values {
    bool IsMobile = false;          // an installed program, with fingers; else a game in a page
    std::string BaseCDNUrl;         // the root of the content server
    std::string CdnSuffix = "!w/";  // its folder for this density
    std::string AssetType = ASSET_TYPE_WEB;
    double AssetsScaleRatio = 1;    // of pictures and lengths against the reference density
    double ViewPortScale = 1;       // pixels of the screen a stage unit
    double ContentScaleFactor = 1;  // at which pictures become textures
    int OffsetX = 0;                // what a wide screen leaves free on each side, in its pixels
    int StageWidth = 0, StageHeight = 0;
    Ref<IUrlConverter> UrlConverter = Make<BaseUrlConverter>();
  };
  static void Set(Values values) { Current() = std::move(values); }
  static const Values& Get() { return Current(); }

  static bool IsMobile() { return Get().IsMobile; }
  static const std::string& BaseCDNUrl() { return Get().BaseCDNUrl; }
  static std::string CDNUrl() { return Get().BaseCDNUrl + Get().CdnSuffix; }
  static const std::string& AssetType() { return Get().AssetType; }
  static double AssetsScaleRatio() { return Get().AssetsScaleRatio; }
  static double ViewPortScale() { return Get().ViewPortScale; }
  static double ContentScaleFactor() { return Get().ContentScaleFactor; }
  static int OffsetX() { return Get().OffsetX; }
  static double Margin() { return OffsetX() / ViewPortScale(); }  // the same in stage units
  static int StageWidth() { return Get().StageWidth; }
  static int StageHeight() { return Get().StageHeight; }
  static std::string ConvertUrl(const std::string& url) { return Get().UrlConverter->ConvertUrl(url); }

  // Cut twice: the argument, then the product.
  static int Scaled(double value) { return ToInt32(ToInt32(value) * AssetsScaleRatio()); }
  static int Unscaled(double value) { return ToInt32(ToInt32(value) / AssetsScaleRatio()); }

 private:
  static Values& Current() { return Context::Of<Values>(); }
};

}  // namespace core
