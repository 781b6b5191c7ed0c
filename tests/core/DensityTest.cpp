/*
 * Checks how a screen's size chooses the picture folder, the side margins and the scale. Each row
 * of the table goes through Density::Of and then Values, and the results are compared with the
 * rest of the row.
 */
#include "core/Density.h"

#include <gtest/gtest.h>

using namespace core;

struct Screen {
  int width, height;
  WidestScreens widest;
  int level, margin;
  const char *folder, *type;
  double lengths, scale;
};
constexpr WidestScreens kGame = {1280, 1920, 2560}, kSmall = {640, 1280, 1920};
// The level counts up as the width passes each of the widest values: 1280 is level 1, 1281 level
// 2. The margin is half of what goes beyond 3:2, so 1280x720 keeps 720 * 1.5 = 1080 and leaves 100
// on each side. The scale is the kept width by 480 per level: 1080 / 480 = 2.25.
const Screen kScreens[] = {
    {1280, 720, kGame, 1, 100, "!m/", "m", 0.625, 2.25},
    {1920, 1080, kGame, 2, 150, "!h/", "h", 1.25, 1.6875},
    {2560, 1600, kGame, 3, 80, "!xh/", "xh", 1.875, 2400 / 1440.0},
    {3840, 2160, kGame, 4, 300, "!xxh/", "xxh", 2.5, 1.6875},
    {1024, 768, kGame, 1, 0, "!m/", "m", 0.625, 1024 / 480.0},
    {960, 640, kGame, 1, 0, "!m/", "m", 0.625, 2},
    {1280, 720, kSmall, 2, 100, "!h/", "h", 1.25, 1.125},
    {1281, 854, kGame, 2, 0, "!h/", "h", 1.25, 1281 / 960.0},
    {1080, 1920, kGame, 2, 150, "!h/", "h", 1.25, 1.6875},  // held upright
};

TEST(Density, ScreensGetTheirPictures) {
  for (const Screen& screen : kScreens) {
    SCOPED_TRACE(std::to_string(screen.width) + "x" + std::to_string(screen.height));
    const Density density = Density::Of(screen.width, screen.height, screen.widest);
    const SystemCore::Values values = density.Values("http://content/");
    EXPECT_EQ(screen.level, density.level);
    EXPECT_EQ(screen.margin, values.OffsetX);
    EXPECT_EQ(screen.folder, values.CdnSuffix);
    EXPECT_EQ(screen.type, values.AssetType);
    EXPECT_EQ(screen.lengths, values.AssetsScaleRatio);
    EXPECT_DOUBLE_EQ(screen.scale, values.ViewPortScale);
  }
}
