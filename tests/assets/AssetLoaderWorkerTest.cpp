#include "assets/AssetLoaderWorker.h"
#include "tests/assets/PictureServer.h"

using namespace assets;

using AssetLoaderWorkerTest = PictureServer;

// What a sprite shows when its picture comes by message must be what it shows when it loads it itself.
TEST_F(AssetLoaderWorkerTest, ItsPicturesAreThoseOfTheFiles) {
  const Bytes page = platform::EncodePng(*Draw(64, 64, {20, 8, 10, 6}));
  const std::string sprites = "<sprite n='pet' x='20' y='8' w='10' h='6' oX='3' oY='2' oW='16' oH='12'/>";
  const struct {
    const char *name, *id;
    Bytes file;
  } cases[] = {
      {"picture.png", "", page},
      {"frames.pak", "0001", FramesFile({Filled(8, 8), Draw(9, 9, {3, 2, 4, 4}, kGreen)})},
      {"atlas.pak", "pet", Described("ATLAS3_INFO", sprites, {{Package::FRAME, "", page}})},
  };
  const Ref<AssetLoaderWorker> worker = Make<AssetLoaderWorker>();
  const Connection answers = worker->OnAnswer.add(AssetManager::HandleWorkerAnswer);
  for (const ClipPolicy clip : {ClipPolicy::NO_CLIPPING, ClipPolicy::TIGHT})
    for (const auto& c : cases) {
      const PictureOptions options{.ClipPolicy = clip, .HitTestPolicy = HitTestPolicy::EXACT};
      const std::string url = Serve(std::to_string(int(clip)) + c.name, c.file);
      const Ref<DynamicSprite> loaded = Make<DynamicSprite>(url, c.id, options);
      Wait(500);
      const Ref<Bitmap> want = loaded->GetAsset()->Image();
      const Rect wantedRegion = loaded->texture()->region();
      loaded->dispose();
      Wait(3000);

      Trouble("*", "'hang': true");
      const Ref<DynamicSprite> sent = Make<DynamicSprite>(url, c.id, options);
      Wait(100);
      EXPECT_FALSE(sent->HasContent());
      Trouble("*");
      worker->HandleRequest(AssetLoaderWorker::Request(url, clip, HitTestPolicy::EXACT));
      Wait(500);
      ASSERT_TRUE(sent->HasContent()) << url;
      EXPECT_TRUE(sent->GetAsset()->Image()->pixels() == want->pixels()) << url;
      EXPECT_TRUE(sent->texture()->region() == wantedRegion) << url;
      EXPECT_FALSE(sent->hitTest({0, 0})) << url;
    }
}

TEST_F(AssetLoaderWorkerTest, WhatCannotBeLoadedGetsNoAnswer) {
  const Ref<AssetLoaderWorker> worker = Make<AssetLoaderWorker>();
  int count = 0;
  const Connection answers = worker->OnAnswer.add([&] { ++count; });
  worker->HandleRequest(AssetLoaderWorker::Request(Url("none.png"), ClipPolicy::TIGHT, HitTestPolicy::RECT));
  Wait(500);
  EXPECT_EQ(0, count);
  AssetManager::HandleWorkerAnswer(Make<Bag>(Bag{{"u", Url("unknown.png")}}));
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(Url("none.png"));
  AssetManager::HandleWorkerAnswer(
      Make<Bag>(Bag{{"u", Url("none.png")}, {"bw", 9}, {"bh", 9}, {"ba", Bytes()}}));
  EXPECT_FALSE(sprite->HasContent());
}
