/*
 * Checks what a sprite shows, how large it is and what it tells its listeners, for pictures in a
 * local atlas, in local packages and on a test server. The fixture registers an atlas with two
 * pictures, "wide" and the inset "wide-2", which are there without waiting. Pictures from the
 * server come only when Wait advances the driven time, so tests look at a sprite before and after
 * it. The tables of cases run on one sprite, and each case starts from the state that the former
 * left.
 */
#include "tests/assets/PictureServer.h"

using namespace assets;

struct DynamicSpriteTest : PictureServer {
  DynamicSpriteTest() {
    const char* description =
        "<MultiAtlas version='1'><sprite n='wide' w='30' h='10'/><sprite n='wide-2' y='10' w='20' h='20' "
        "oX='5' "
        "oY='5' oW='40' oH='40'/></MultiAtlas>";
    AssetManager::RegisterLocalAtlas("ui", Filled(32, 32), *platform::Xml::Parse(description),
                                     HitTestPolicy::EXACT);
  }
  static std::string Size(const DynamicSprite& sprite) {
    return NumberText(sprite.width()) + "x" + NumberText(sprite.height());
  }
};

TEST_F(DynamicSpriteTest, WhatIsThereIsShownAtOnce) {
  EXPECT_EQ("30x10", Size(*Make<DynamicSprite>("ui", "wide")));
  // A picture named inside the URL wins over the one in the second argument.
  EXPECT_EQ("40x40", Size(*Make<DynamicSprite>("ui|wide-2|x", "wide")));
  EXPECT_EQ("30x10", Size(*DynamicSprite::Get("ui", "wide")));
  const Ref<DynamicSprite> whole = Make<DynamicSprite>("ui");
  // Without a name the atlas counts as loaded, yet there is no picture to show.
  EXPECT_TRUE(whole->IsLoaded() && !whole->HasContent());
  EXPECT_FALSE(Make<DynamicSprite>()->IsLoaded());
  // The start of a name is enough, and "wide" comes before "wide-2", hence 30 and not 40.
  EXPECT_EQ(30, DynamicSprite::GetAtlasTexture("ui", "wi")->width());
  EXPECT_FALSE(DynamicSprite::GetAtlasTexture("ui", "pet"));
  // An unknown package gives no texture here, while Get throws for it.
  EXPECT_FALSE(DynamicSprite::GetAtlasTexture("food", "0101"));
  EXPECT_THROW(DynamicSprite::Get("food", "0101"), std::invalid_argument);
  // A name that is taken cannot be registered again.
  EXPECT_THROW(AssetManager::RegisterLocalContainerAtlas("ui", {}), std::invalid_argument);
}

TEST_F(DynamicSpriteTest, ALocalPackageIsNeverFetched) {
  AssetManager::RegisterLocalContainerAtlas("pets", FramesFile({Filled(8, 6), Filled(5, 5)}));
  const Ref<DynamicSprite> pet = DynamicSprite::Get("pets", "0001");
  Wait(100);
  EXPECT_EQ("5x5", Size(*pet));
  // Registering does not look into the file; the damage shows once a sprite has asked for it and
  // time has passed.
  AssetManager::RegisterLocalContainerAtlas("damaged", Bytes("?"));
  const Ref<DynamicSprite> damaged = DynamicSprite::Get("damaged", "0001");
  Wait(100);
  EXPECT_TRUE(damaged->GetAsset()->HasFailed());
}

TEST_F(DynamicSpriteTest, SizesHoldForEveryPicture) {
  // A set width is cut to whole pixels and holds for later pictures, while the height follows the
  // picture; with no picture it is 1. SetScale replaces the width: 30x10 becomes 60x20. Setting
  // 200 again changes nothing, as that was the last width set, but 0 is new and gives back the
  // picture's own 40, while the height keeps the doubled 80 until the next Set.
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>("ui", "wide");
  const struct {
    const char* says;
    std::function<void(DynamicSprite&)> change;
    const char* want;
  } cases[] = {
      {"a width", [](auto& s) { s.setWidth(200.7); }, "200x10"},
      {"another picture", [](auto& s) { s.Set("ui", "wide-2"); }, "200x40"},
      {"none", [](auto& s) { s.Clear(); }, "200x1"},
      {"a scale wins", [](auto& s) { s.Set("ui", "wide"), s.SetScale(2); }, "60x20"},
      {"for others, too", [](auto& s) { s.Set("ui", "wide-2"); }, "80x80"},
      {"the former width is no news", [](auto& s) { s.setWidth(200); }, "80x80"},
      {"its own width", [](auto& s) { s.setWidth(0); }, "40x80"},
      {"and the scale has gone", [](auto& s) { s.Set("ui", "wide"); }, "30x10"},
      {"mirrored", [](auto& s) { s.setScaleX(-1), s.Set("ui", "wide-2"); }, "40x40"},
  };
  for (const auto& c : cases) {
    c.change(*sprite);
    EXPECT_EQ(c.want, Size(*sprite)) << c.says;
  }
  // Sizes are without a sign, so mirroring leaves them alone and outlasts a new picture.
  EXPECT_EQ(-1, sprite->scaleX());
  // Cut towards zero: rounding down would give -4.
  sprite->setX(-3.9);
  EXPECT_EQ(-3, sprite->x());
}

TEST_F(DynamicSpriteTest, ShowsOnePictureAfterTheOther) {
  const std::string url = Serve("frames.pak", FramesFile({Filled(8, 6), Filled(5, 5)}));
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>("ui", "wide");
  // The events in their order: a size for a rendering, and a word for the begin and the end of
  // loading.
  std::string seen;
  sprite->OnRender = [&](DynamicSprite& s) { seen += Size(s) + " "; };
  sprite->OnBeginLoading = [&](DynamicSprite&) { seen += "begins "; };
  sprite->OnLoad = [&](DynamicSprite&) { seen += "loaded "; };
  const struct {
    const char* says;
    std::function<void(DynamicSprite&)> change;
    const char *atOnce, *later;
  } cases[] = {
      {"the same", [](auto& s) { s.Set("ui", "wide"); }, "", ""},
      {"the old one stays", [&](auto& s) { s.Set(url, "0000", {}, DynamicSprite::Meanwhile::FORMER); },
       "begins ", "8x6 loaded "},
      {"another frame", [](auto& s) { s.Set(DynamicSprite::SAME_URL, "0001"); }, "1x1 begins 5x5 loaded ",
       ""},
      {"none", [](auto& s) { s.Clear(); }, "1x1 ", ""},
      {"the last file again", [](auto& s) { s.Set(DynamicSprite::SAME_URL, "0000"); }, "begins 8x6 loaded ",
       ""},
      {"its end", [](auto& s) { s.dispose(); }, "1x1 ", ""},
  };
  // An empty sprite renders as 1x1, which shows where the old picture is dropped before the new
  // one comes. With FORMER that step is missing. Once the file is there, begin, picture and end
  // come within Set itself, with no wait. SAME_URL still means the last file after a Clear, and an
  // already empty sprite is not rendered empty again.
  for (const auto& c : cases) {
    seen = "";
    c.change(*sprite);
    EXPECT_EQ(c.atOnce, seen) << c.says;
    seen = "";
    Wait(500);
    EXPECT_EQ(c.later, seen) << c.says;
  }
}

TEST_F(DynamicSpriteTest, AFormerPictureStaysWholeUntilTheNextOneComes) {
  // Nothing is cached, so only the sprite keeps the former picture alive.
  const PictureOptions brief{.CachePolicy = CachePolicy::NONE};
  const std::string former = Serve("former.png", Filled(7, 7));
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>(former, std::nullopt, brief);
  Wait(500);
  // Set after the first picture has come, so the delay meets the second one only.
  Trouble("*", "'delay': 5000");
  sprite->Set(Serve("next.png", Filled(9, 9)), std::nullopt, brief, DynamicSprite::Meanwhile::FORMER);
  // 4500 ms is short of the delay of 5000, and the 1000 below go past it.
  Wait(4500);
  EXPECT_TRUE(sprite->texture()->canDraw() && sprite->HasContent());
  EXPECT_EQ("7x7", Size(*sprite));
  Wait(1000);
  EXPECT_EQ("9x9", Size(*sprite));
  // With its last user gone the former picture is no longer held.
  EXPECT_FALSE(AssetManager::Get(former));
}

TEST_F(DynamicSpriteTest, ListenersMayChangeWhatIsShown) {
  const std::string url = Serve("a.png", Filled(7, 7));
  const Ref<DynamicSprite> restless = Make<DynamicSprite>(url), brief = Make<DynamicSprite>(url);
  restless->OnRender = [](DynamicSprite& sprite) {
    // The listener goes away while it runs and then asks for another picture within the same call;
    // the sprite must end with the 30x10 of "wide".
    sprite.OnRender = nullptr;
    sprite.Set("ui", "wide");
  };
  // The sprite is disposed of in the midst of its own loading notice, and must let go of its asset
  // without an error.
  brief->OnLoad = [](DynamicSprite& sprite) { sprite.dispose(); };
  Wait(500);
  EXPECT_EQ("30x10", Size(*restless));
  EXPECT_TRUE(brief->isDisposed() && !brief->GetAsset());
  EXPECT_EQ(0, CountErrors());
}

TEST_F(DynamicSpriteTest, IsTouchedWhereItIsDrawn) {
  const Ref<DynamicSprite> sprite = Make<DynamicSprite>("ui", "wide-2");
  EXPECT_TRUE(sprite->hitTest({5, 5}, true));
  // "wide-2" fills 20x20 pixels from (5, 5) within its 40x40, so a point just left of that misses
  // though it is inside the sprite.
  EXPECT_FALSE(sprite->hitTest({4.9, 5}, true));
  sprite->setTouchable(false);
  EXPECT_FALSE(sprite->hitTest({5, 5}));
  // The forced test asks about the place alone and passes over the touchable flag.
  EXPECT_TRUE(sprite->ForceHitTest({5, 5}));
  Trouble("*", "'hang': true");
  const Ref<DynamicSprite> waiting = Make<DynamicSprite>(Serve("a.png", Filled(7, 7)));
  // A width alone makes no place to touch while the picture has not come.
  waiting->setWidth(50);
  EXPECT_FALSE(waiting->hitTest({0, 0}));
}
