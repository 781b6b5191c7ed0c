#include "core/NetConnectivity.h"
#include "tests/assets/PictureServer.h"

using namespace assets;

using AssetManagerTest = PictureServer;

static int CountLoaded(const std::vector<Ref<DynamicSprite>>& sprites) {
  return int(std::count_if(sprites.begin(), sprites.end(), [](const auto& s) { return s->HasContent(); }));
}

TEST_F(AssetManagerTest, APictureArrivesLateAndOnceForAll) {
  const std::string url = Serve("pet.png", Filled(30, 20));
  Trouble("*", "'delay': 300");
  const Ref<DynamicSprite> first = Make<DynamicSprite>(url), second = Make<DynamicSprite>(url);
  Wait(200);
  EXPECT_FALSE(first->HasContent());
  EXPECT_EQ(1, first->width());
  Wait(200);
  EXPECT_TRUE(first->HasContent() && second->IsLoaded());
  EXPECT_EQ(30, second->width());
  EXPECT_TRUE(first->texture() == second->texture());
  EXPECT_EQ(int64_t(platform::EncodePng(*Filled(30, 20)).size()), AssetManager::BytesLoaded());
  EXPECT_TRUE(Make<DynamicSprite>(url)->HasContent()) << "at once, since it is there";
}

TEST_F(AssetManagerTest, WhatHangsDoesNotHoldUpTheRest) {
  std::vector<Ref<DynamicSprite>> hanging, served;
  Trouble("slow*", "'hang': true");
  for (int i = 0; i < 20; ++i)
    hanging.push_back(Make<DynamicSprite>(Serve("slow" + std::to_string(i), Filled(9, 9))));
  for (int i = 0; i < 20; ++i)
    served.push_back(Make<DynamicSprite>(Serve("fast" + std::to_string(i), Filled(9, 9))));
  Wait(11000);  // more places are made each second
  EXPECT_EQ(20, CountLoaded(served));
  EXPECT_EQ(0, CountLoaded(hanging));
  EXPECT_GT(AssetManager::ConcurrentLoaders(), 20);
  Trouble("slow*");
  Wait(35000);
  EXPECT_EQ(20, CountLoaded(hanging));
  Wait(2000);
  EXPECT_EQ(AssetManager::MIN_LOADERS, AssetManager::ConcurrentLoaders());
}

TEST_F(AssetManagerTest, PlacesOfCancelledLoadsAreFilled) {
  Trouble("slow*", "'hang': true");
  std::vector<Ref<DynamicSprite>> closed;
  for (int i = 0; i < 4; ++i)
    closed.push_back(Make<DynamicSprite>(Serve("slow" + std::to_string(i), Filled(9, 9))));
  const Ref<DynamicSprite> next = Make<DynamicSprite>(Serve("next.png", Filled(9, 9)));
  for (const Ref<DynamicSprite>& sprite : closed) sprite->dispose();
  Wait(1100);
  EXPECT_TRUE(next->HasContent());
}

TEST_F(AssetManagerTest, TheMostUrgentComesFirst) {
  std::string order;
  std::vector<Ref<DynamicSprite>> sprites;
  for (const char* file : {"a5", "b5", "c5", "d5", "e1", "f5", "g9", "h7"}) {
    sprites.push_back(Make<DynamicSprite>(Serve(file, Filled(9, 9)), std::nullopt,
                                          PictureOptions{.Priority = file[1] - '0'}));
    sprites.back()->OnLoad = [&order, file](DynamicSprite&) { order += file[0]; };
  }
  Wait(500);
  std::sort(order.begin(), order.begin() + 4);  // those that started at once
  EXPECT_EQ("abcdghfe", order);
}

TEST_F(AssetManagerTest, AFailedPictureIsTriedThreeTimesAndOnceMoreForWhoAsksAgain) {
  const std::string url = Serve("pet.png", Filled(9, 9));
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(url);
  std::string ends;
  const Connection end =
      sprite->GetAsset()->OnFinished.add([&](bool isLoaded, Asset&) { ends += isLoaded ? "+" : "-"; });
  Trouble("*", "'cut': 20");
  Wait(500);
  EXPECT_EQ("-", ends);
  EXPECT_FALSE(sprite->IsLoaded());
  Trouble("*");
  Wait(5000);
  EXPECT_EQ("-", ends);
  const Ref<DynamicSprite> other = Make<DynamicSprite>(url);
  Wait(500);
  EXPECT_EQ("-+", ends);
  EXPECT_TRUE(sprite->HasContent() && other->HasContent());
}

// Noise, which no packing makes smaller.
static Ref<Bitmap> Large() {
  const Ref<Bitmap> picture = Make<Bitmap>(400, 400);
  uint32_t noise = 1;
  std::generate_n(picture->row(0), 400 * 400,
                  [&] { return (noise = noise * 1664525 + 1013904223) | 0xFF000000; });
  return picture;
}

TEST_F(AssetManagerTest, ASlowLineIsNoReasonToGiveUp) {
  std::vector<Ref<DynamicSprite>> sprites;
  Trouble("*", "'rate': 8000");
  for (int i = 0; i < 4; ++i) sprites.push_back(Make<DynamicSprite>(Serve(std::to_string(i), Large())));
  Wait(35000);
  EXPECT_EQ(AssetManager::MIN_LOADERS, AssetManager::ConcurrentLoaders()) << "more would be slower still";
  Wait(35000);
  EXPECT_EQ(4, CountLoaded(sprites));
}

TEST_F(AssetManagerTest, AServersBadMinuteLeavesNoHoles) {
  Trouble("*", "'status': 500");
  const std::string url = Serve("pet.png", Filled(9, 9));
  const Ref<DynamicSprite> shown = Make<DynamicSprite>(url);
  Wait(60000);
  Trouble("*");
  Wait(60000);
  EXPECT_TRUE(shown->HasContent());
}

TEST_F(AssetManagerTest, WhoAsksAgainWhenAPictureFailedIsHeard) {
  Trouble("slow*", "'hang': true");
  std::vector<Ref<DynamicSprite>> others;
  for (int i = 0; i < 3; ++i)
    others.push_back(Make<DynamicSprite>(Serve("slow" + std::to_string(i), Filled(9, 9))));
  std::string answers;
  AssetManager::Load(Url("none"), [&](bool isLoaded, Asset& asset) {
    answers += isLoaded ? "+" : "-";
    AssetManager::Load(asset.Url(), [&](bool again, Asset&) { answers += again ? "+" : "-"; });
  });
  Wait(2000);
  EXPECT_EQ("--", answers);
}

TEST_F(AssetManagerTest, ScrollingPastAPictureCostsNoTries) {
  Trouble("*", "'hang': true");
  const std::string url = Serve("pet.png", Filled(9, 9));
  for (int i = 0; i < 3; ++i) {
    const Ref<DynamicSprite> passing = Make<DynamicSprite>(url);
    Wait(300);
  }
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(url);
  Wait(25000);
  Trouble("*");
  Wait(8000);
  EXPECT_TRUE(sprite->HasContent());
}

TEST_F(AssetManagerTest, WhoNeedsAMaskGetsItAlsoLater) {
  const std::string url = Serve("pet.png", Draw(9, 9, {4, 4, 5, 5}));
  const Ref<DynamicSprite> tile = Make<DynamicSprite>(url);
  Wait(300);
  EXPECT_TRUE(tile->hitTest({1, 1}));
  const Ref<DynamicSprite> pet =
      Make<DynamicSprite>(url, std::nullopt, PictureOptions{.HitTestPolicy = HitTestPolicy::EXACT});
  EXPECT_FALSE(pet->hitTest({1, 1}));
  EXPECT_TRUE(pet->hitTest({5, 5}));
}

TEST_F(AssetManagerTest, WhatFailedOfflineComesWithTheConnection) {
  const std::string url = Serve("pet.png", Filled(9, 9));
  server->Do("{'do': 'offline', 'on': true}");
  core::NetConnectivity::SetStatus(core::NetConnectivity::DISCONNECTED);
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(url);
  Wait(1000);
  EXPECT_TRUE(sprite->GetAsset()->HasFailed());
  server->Do("{'do': 'offline', 'on': false}");
  core::NetConnectivity::SetStatus(core::NetConnectivity::CONNECTED);
  Wait(500);
  EXPECT_TRUE(sprite->HasContent());
}

TEST_F(AssetManagerTest, PicturesStayAsLongAsTheirPolicySays) {
  const struct {
    CachePolicy policy;
    bool isHeld;
    std::vector<bool> isThere;  // when its last sprite has gone, 1.9 s later, after 3.1 s, after 12 s
  } cases[] = {
      {CachePolicy::NONE, false, {false, false, false, false}},
      {CachePolicy::NONE, true, {true, true, true, false}},
      {CachePolicy::VOLATILE, false, {true, true, false, false}},
      {CachePolicy::VOLATILE, true, {true, true, true, false}},
      {CachePolicy::PERSISTENT, false, {true, true, true, true}},
  };
  for (const auto& c : cases) {
    Ref<Object> album = Make<Object>();
    PictureOptions options{.CachePolicy = c.policy};
    if (c.isHeld) options.SecondaryTarget = album;
    const std::string url = Serve(std::to_string(int(c.policy)) + (c.isHeld ? "-held" : ""), Filled(9, 9));
    Ref<DynamicSprite> sprite = Make<DynamicSprite>(url, std::nullopt, std::exchange(options, {}));
    Wait(500);
    EXPECT_TRUE(sprite->HasContent());
    sprite = nullptr;  // also without dispose()
    std::vector<bool> isThere = {bool(AssetManager::Get(url))};
    for (const int ms : {1900, 1200, 8900}) {
      if (ms == 8900) album = nullptr;
      Wait(ms);
      isThere.push_back(bool(AssetManager::Get(url)));
    }
    EXPECT_TRUE(isThere == c.isThere) << url;
  }
}

TEST_F(AssetManagerTest, WhoWantsPixelsGetsThemOrHearsOfTheFailure) {
  const std::string url = Serve("frames.pak", FramesFile({Filled(8, 6), Filled(5, 5, kGreen)}));
  std::string got;
  const auto write = [&](bool isLoaded, Asset& asset) {
    got += isLoaded
               ? NumberText(asset.Image()->width()) + " of " + std::to_string(asset.Bitmaps().size()) + "; "
               : "failed; ";
  };
  AssetManager::Load(url, write);
  AssetManager::Load(url, write);
  EXPECT_EQ("", got);
  Wait(500);
  EXPECT_EQ("8 of 2; 8 of 2; ", got);
  EXPECT_FALSE(AssetManager::Get(url)) << "nobody needs it any longer";
  AssetManager::Load(Url("none.png"), write);
  Wait(500);
  EXPECT_EQ("8 of 2; 8 of 2; failed; ", got);

  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(url, "0001");
  AssetManager::Load(url, write);
  Wait(500);
  AssetManager::Load(url, write);
  EXPECT_EQ("8 of 2; 8 of 2; failed; 8 of 2; 8 of 2; ", got);
  EXPECT_EQ(5, sprite->width());
}

TEST_F(AssetManagerTest, OneFaultyReceiverLeavesTheOthersAlone) {
  const std::string url = Serve("frames.pak", FramesFile({Filled(8, 6), Filled(5, 5)}));
  const Ref<DynamicSprite> missing = Make<DynamicSprite>(url, "pet"),
                           broken = Make<DynamicSprite>(url, "0000"), good = Make<DynamicSprite>(url, "0001");
  broken->OnRender = [](DynamicSprite&) { throw std::runtime_error("broken"); };
  Wait(500);
  EXPECT_TRUE(good->HasContent() && good->GetAsset()->IsLoaded());
  EXPECT_FALSE(missing->HasContent());
  EXPECT_EQ(2, CountErrors());
  EXPECT_FALSE(Make<DynamicSprite>(url, "pet")->HasContent()) << "a screen opens without it";
}

TEST_F(AssetManagerTest, ListsWhatTakesMemory) {
  std::string lines;
  Machine::Current().debugLine = [&](const std::string& line) { lines += line + "\n"; };
  const Ref<DynamicSprite> first = Make<DynamicSprite>(Serve("a.png", Filled(50, 50)));
  Wait(500);
  AssetManager::Stats();
  lines = "";
  const Ref<DynamicSprite> second = Make<DynamicSprite>(Serve("b.png", Filled(10, 10)));
  first->dispose();
  Wait(4000);
  AssetManager::Stats();
  AssetManager::TextureStats();
  const std::string a = "\t" + Url("a.png") + " => 10.0k\n", b = "\t" + Url("b.png") + " => 400.0\n";
  EXPECT_EQ("Assets\n" + b + "Added\n" + b + "Removed\n" + a + "Total Memory Used=400.0, Item Count=1\n" +
                "A.Url=" + Url("b.png") + " => 400.0\nCount=1 Total Memory=400.0\n",
            lines);
}
