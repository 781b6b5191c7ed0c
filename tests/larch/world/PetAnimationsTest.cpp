#include "larch/world/PetAnimations.h"

#include <gtest/gtest.h>

#include "assets/AssetManager.h"
#include "platform/Runtime.h"
#include "platform/data/Package.h"
#include "platform/data/Picture.h"

using namespace larch;
using assets::DynamicClip, assets::DynamicSprite, platform::Package, platform::Runtime;

struct PetAnimationsTest : testing::Test {
  PetAnimationsTest() {
    Package file;
    for (int i = 0; i < 4; ++i)
      file.entries.push_back({Package::FRAME, "", platform::EncodePng(platform::Bitmap(4, 4))});
    assets::AssetManager::RegisterLocalContainerAtlas("pet", file.write());
    clip = Make<DynamicClip>("pet", "");
    Runtime::Current().advance(100);
    clip->OnRender = [this](DynamicSprite&) {
      shown.push_back({clip->CurrentFrame(), Runtime::Current().counterMs()});
    };
  }
  struct Change {
    int frame;
    int64_t at;
  };
  std::vector<Change> shown;
  Ref<DynamicClip> clip;
};

TEST_F(PetAnimationsTest, APetBlinksNowAndThen) {
  PetBlink(clip);
  Runtime::Current().advance(120'000);
  ASSERT_GT(shown.size(), 4u * 120 / 9);
  int64_t opened = 0;
  for (size_t i = 0; i < shown.size(); ++i) {
    EXPECT_EQ(int(i + 1) % 4, shown[i].frame);
    if (shown[i].frame == 1) {
      const int64_t pause = shown[i].at - opened;
      EXPECT_GE(pause, opened == 0 ? 1000 : 2000);
      EXPECT_LE(pause, opened == 0 ? 4200 : 8200);
    }
    if (shown[i].frame == 0) opened = shown[i].at;
  }
}

TEST_F(PetAnimationsTest, ACarTurnsUntilItIsGone) {
  UnitRotate(clip);
  Runtime::Current().advance(6 * 1500 + 100);
  std::string views;
  for (const Change& change : shown) views += std::to_string(change.frame);
  EXPECT_EQ("12301", views);
  clip->dispose();
  Runtime::Current().advance(3000);
  EXPECT_EQ(0u, Runtime::Current().pendingTimers());
}
