#include "core/Density.h"

namespace core {

constexpr double kWidest = 1.5;
constexpr int kUnitsALevel = 480;  // of the stage, from one end to the other

Density Density::Of(int screenWidth, int screenHeight, const WidestScreens& widest) {
  const int longSide = std::max(screenWidth, screenHeight);
  Density density;
  density.height = std::min(screenWidth, screenHeight);
  density.width = std::min(longSide, int(density.height * kWidest));
  density.margin = (longSide - density.width) / 2;
  for (const int width : {widest.m, widest.h, widest.xh}) density.level += density.width > width;
  return density;
}

Literal Density::Name() const {
  constexpr Literal names[] = {SystemCore::ASSET_TYPE_MOBILE_MEDIUM, SystemCore::ASSET_TYPE_MOBILE_HIGH,
                               SystemCore::ASSET_TYPE_MOBILE_XTRA_HIGH,
                               SystemCore::ASSET_TYPE_MOBILE_XTRA_XTRA_HIGH};
  return names[level - 1];
}

SystemCore::Values Density::Values(const std::string& contentRoot) const {
  SystemCore::Values values;
  values.IsMobile = true;
  values.BaseCDNUrl = contentRoot;
  values.CdnSuffix = "!" + Name() + "/";
  values.AssetType = Name();
  values.AssetsScaleRatio = 0.625 * level;
  values.ViewPortScale = double(width) / (kUnitsALevel * level);
  values.OffsetX = margin;
  values.StageWidth = width;
  values.StageHeight = height;
  values.UrlConverter = Make<MobileUrlConverter>(contentRoot);
  return values;
}

}  // namespace core
