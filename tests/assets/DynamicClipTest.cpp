/*
 * Plays clips made from a package of eight pictures and checks which frames appear, when, and with
 * which rewinds. The fixture registers the package and opens it before a test begins; Watch then
 * advances the driven time and returns what was rendered as a row of digits, with a bar for a
 * rewind. Most steps go on from the frame where the one before stopped, so their order matters.
 * The last test draws through a real display and counts pictures instead.
 */
#include "platform/display/Display.h"
#include "platform/sdl/Host.h"
#include "tests/assets/PictureServer.h"

using namespace assets;

// Frame 3 is four pixels wide, and so on.
struct DynamicClipTest : PictureServer {
  DynamicClipTest() {
    std::vector<Ref<Bitmap>> frames;
    for (int i = 0; i < 8; ++i) frames.push_back(Filled(i + 1, 4));
    AssetManager::RegisterLocalContainerAtlas("pet", FramesFile(frames));
    // Opened ahead of the tests, so that a clip made later has its frames at once and no counted
    // step is spent on loading.
    DynamicSprite::Get("pet");
    Wait(100);
  }
  // The frames that come within so many steps, each shown for six ticks.
  std::string Watch(const Ref<DynamicClip>& clip, int count) {
    // The frame already showing is not written, since only a new rendering calls OnRender: a clip
    // at 0 watched for two steps gives "12".
    std::string shown;
    clip->OnRender = [&](DynamicSprite& sprite) { shown += NumberText(sprite.width() - 1); };
    clip->DoOnRewind = [&] { shown += "|"; };
    Wait(count * 100);
    // Both callbacks refer to the local text, so they must be gone before it is.
    clip->OnRender = nullptr;
    clip->DoOnRewind = nullptr;
    return shown;
  }
};

TEST_F(DynamicClipTest, PlaysAllOrARange) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "", true);
  EXPECT_EQ("1234567|01", Watch(clip, 9));
  // The end is exclusive and frame 2 shows at once, before Watch listens; 3, 4, 2 and so on
  // follow. The jump from 4 to 2 is no rewind.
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
  // The step from 7 wraps to 0 and calls this listener, whose pause at frame 2 must outlast the
  // step: the width is then 3.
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
  // The same name replaces the range 4 to 5, so "walk" plays frames 2 and 3.
  clip->AddAction("walk", 2, 4);
  clip->AddAction("jump", 5, 7);
  clip->RepeatAction("fly");
  EXPECT_EQ("", Watch(clip, 3));
  clip->RepeatAction("walk");
  EXPECT_EQ("323", Watch(clip, 3));
  // The names given are skipped: after "walk" would come "jump", so it wraps to "idle" at frame 0.
  clip->NextAction({"jump"});
  EXPECT_EQ(0, clip->CurrentFrame());
  clip->PreviousAction();
  EXPECT_EQ("656", Watch(clip, 3));
  // With every action skipped the current one simply goes on: from frame 6 to 5, not from its
  // start again.
  clip->NextAction({"idle", "walk", "jump"});
  EXPECT_EQ("565", Watch(clip, 3));
}

TEST_F(DynamicClipTest, OnePictureDoesNotMove) {
  // The name picks a single frame, so the clip asks for no ticks although it is told to play; that
  // wish is kept for the next Set.
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "0003", true);
  EXPECT_EQ(4, clip->width());
  EXPECT_FALSE(platform::Runtime::Current().frames().contains(*clip));
  clip->Set("pet", "");
  EXPECT_EQ("12", Watch(clip, 2));
  clip->dispose();
  EXPECT_FALSE(platform::Runtime::Current().frames().contains(*clip));
  EXPECT_EQ(0, CountErrors());
}

// A window of its own, since only what is drawn is seen.
TEST_F(DynamicClipTest, AClipThatNobodySeesRests) {
  platform::Host host{{.width = 100, .height = 100, .isOffscreen = true}};
  platform::Display& display = platform::Display::Current();
  const Ref<platform::Sprite> root = Make<platform::Sprite>(), parent = Make<platform::Sprite>();
  display.start({0, 0, 100, 100}, [&] { return root; });
  // Counts the pictures drawn anew. A draw without a change adds none, so 1000 ms with 20 draws
  // give 10 for a clip that changes each 100 ms.
  const auto pictures = [&](int ms) {
    const uint64_t before = display.pictures();
    for (int i = 0; i < ms / 50; ++i) {
      Wait(50);
      display.draw();
    }
    return int(display.pictures() - before);
  };
  const Ref<DynamicClip> clip = Make<DynamicClip>("pet", "", true);
  const struct {
    const char* says;
    std::function<void()> change;
    bool isSeen;
  } cases[] = {
      {"off the stage", [] {}, false},
      {"on it", [&] { root->addChild(parent), parent->addChild(clip); }, true},
      {"in a hidden parent", [&] { parent->setVisible(false); }, false},
      {"shown again", [&] { parent->setVisible(true); }, true},
  };
  // The cases build on each other: each one changes the tree that the former left.
  for (const auto& c : cases) {
    c.change();
    pictures(200);  // the last ones with it, or the first
    EXPECT_EQ(c.isSeen ? 10 : 0, pictures(1000)) << c.says;
  }
  clip->setVisible(false);
  // In whole numbers 799 / 50 is 15, so 750 ms pass here.
  pictures(800 - 1);
  const int frame = clip->CurrentFrame();
  clip->setVisible(true);
  pictures(200);
  // In 200 ms the clip moves about two frames, far from a full round of eight that could bring the
  // same number back.
  EXPECT_NE(frame, clip->CurrentFrame());
}
