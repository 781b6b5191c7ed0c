#include "tests/assets/PictureServer.h"

using namespace assets;

// Frame 3 is four pixels wide, and so on.
struct DynamicClipTest : PictureServer {
  DynamicClipTest() {
    std::vector<Ref<Bitmap>> frames;
    for (int i = 0; i < 8; ++i) frames.push_back(Filled(i + 1, 4));
    DynamicSprite::RegisterLocalContainerAtlas("pet", Frames(frames));
    DynamicSprite::Get("pet");
    Wait(100);
  }
  // The frames that come within so many steps, each shown for six ticks.
  std::string Watch(const Ref<DynamicClip>& clip, int count) {
    std::string shown;
    clip->OnRender = [&](DynamicSprite& sprite) { shown += NumberText(sprite.width() - 1); };
    clip->DoOnRewind = [&] { shown += "|"; };
    Wait(count * 100);
    clip->OnRender = nullptr;
    clip->DoOnRewind = nullptr;
    return shown;
  }
};

TEST_F(DynamicClipTest, PlaysAllOrARange) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "", true);
  EXPECT_EQ("1234567|01", Watch(clip, 9));
  clip->Repeat(2, 5);
  EXPECT_EQ("342342", Watch(clip, 6));
  clip->Pause(3);
  EXPECT_EQ("", Watch(clip, 3));
  EXPECT_FALSE(platform::Runtime::Current().frames().contains(*clip));
  clip->Repeat();
  EXPECT_EQ("4567|0", Watch(clip, 5));
  clip->SetFPS(0);
  EXPECT_EQ("", Watch(clip, 5));
  clip->SetFPS(60);
  EXPECT_EQ("123", Watch(clip, 1));
}

TEST_F(DynamicClipTest, StepsAndPausesAtItsEnd) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "");
  clip->PreviousFrame();
  EXPECT_EQ(7, clip->CurrentFrame());
  clip->DoOnRewind = [&] { clip->Pause(2); };
  clip->NextFrame();
  EXPECT_EQ(3, clip->width());
  clip->DoOnRewind = nullptr;
}

TEST_F(DynamicClipTest, ActionsAreRangesWithNames) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "");
  clip->NextAction();
  clip->AddAction("idle", 0, 1);
  clip->AddAction("walk", 4, 5);
  clip->AddAction("walk", 2, 4);
  clip->AddAction("jump", 5, 7);
  clip->RepeatAction("fly");
  EXPECT_EQ("", Watch(clip, 3));
  clip->RepeatAction("walk");
  EXPECT_EQ("323", Watch(clip, 3));
  clip->NextAction({"jump"});
  EXPECT_EQ(0, clip->CurrentFrame());
  clip->PreviousAction();
  EXPECT_EQ("656", Watch(clip, 3));
  clip->NextAction({"idle", "walk", "jump"});
  EXPECT_EQ("565", Watch(clip, 3));
}

TEST_F(DynamicClipTest, OnePictureDoesNotMove) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "0003", true);
  EXPECT_EQ(4, clip->width());
  EXPECT_FALSE(platform::Runtime::Current().frames().contains(*clip));
  clip->Set("pet", "");
  EXPECT_EQ("12", Watch(clip, 2));
  clip->dispose();
  EXPECT_FALSE(platform::Runtime::Current().frames().contains(*clip));
  EXPECT_EQ(0, CountErrors());
}
