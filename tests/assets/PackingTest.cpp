/*
 * Checks how pictures are packed into pages and found again, from the rules that place a rectangle
 * up to the atlas that hands out textures. The local Pack names the pictures by their position, so
 * a test can turn a frame's name back into the picture it came from. The tests compare pixels,
 * page sizes and places rather than how they were reached. The last two use the bin by itself,
 * without pictures.
 */
#include <regex>

#include "assets/BitmapAtlas.h"
#include "assets/MaxRectsBinPack.h"
#include "assets/MultiAtlasMaker.h"
#include "tests/assets/Pictures.h"

using namespace assets;

// The limit is for the side of a page, not its area: a picture 65 wide does not fit a limit of 64
// and throws.
static std::vector<TexturePiece> Pack(const std::vector<Ref<Bitmap>>& pictures, int mostPixels = 2048) {
  std::vector<AtlasImage> images;
  for (const Ref<Bitmap>& picture : pictures) images.emplace_back(std::to_string(images.size()), picture);
  return MultiAtlasMaker::Pack(std::move(images), mostPixels);
}

TEST(MultiAtlasMaker, TakesFewAndSmallPages) {
  const struct {
    const char* says;
    std::vector<Ref<Bitmap>> pictures;
    std::vector<Point> pages;
  } cases[] = {
      {"nothing", {}, {{32, 32}}},
      {"a small one", {Filled(10, 10)}, {{32, 32}}},
      {"tiles", std::vector(20, Filled(100, 100)), {{512, 512}}},
      {"one that fills a page", {Filled(2048, 2048)}, {{2048, 2048}}},
      {"large ones", std::vector(3, Filled(2000, 2000)), {{2048, 2048}, {2048, 2048}, {2048, 2048}}},
      {"a small rest", {Filled(2048, 2048), Filled(40, 20)}, {{2048, 2048}, {64, 32}}},
  };
  // No pictures still give one page of 32x32. Twenty tiles of 100 need 200000 pixels, more than
  // 512x256 has, so the page is 512x512, where five fit in a row. The last page shrinks to its
  // rest: 40x20 gets 64x32.
  for (const auto& c : cases) {
    std::vector<Point> pages;
    for (const TexturePiece& piece : Pack(c.pictures))
      pages.push_back({double(piece.Image->width()), double(piece.Image->height())});
    EXPECT_TRUE(pages == c.pages) << c.says;
  }
  EXPECT_THROW(Pack({Filled(65, 1)}, 64), std::runtime_error);
}

TEST(MultiAtlasMaker, EveryPictureCanBeFoundAgain) {
  std::vector<Ref<Bitmap>> pictures;
  // Offsets, sizes and colours vary, so a mix-up shows. Picture 10 is 51x51 at (3, 0), since 130 %
  // 80 and 290 % 80 are both 50, plus 1. The largest side is 80 and the largest offset 6, so each
  // fits into 90.
  for (int i = 0; i < 200; ++i)
    pictures.push_back(Draw(90, 90, {double(i % 7), double(i % 5), 1.0 + i * 13 % 80, 1.0 + i * 29 % 80},
                            0xFF000000 + uint32_t(i)));
  const std::vector<TexturePiece> pieces = Pack(pictures, 512);
  size_t found = 0;
  for (const TexturePiece& piece : pieces) {
    const auto description = platform::Xml::Parse(piece.AtlasData());
    // The description must survive being written and read, as the frames are all that leads back
    // to the pictures.
    EXPECT_TRUE(ReadFrames(*description) == piece.Frames);
    for (const AtlasFrame& frame : piece.Frames) {
      const Ref<Bitmap>& picture = pictures[size_t(WholeNumber(frame.name))];
      Bitmap copy(90, 90);
      // The frame holds the offset negated: a region 3 pixels from the left has x = -3, so it is
      // put back at 3.
      copy.copyPixels(*piece.Image, frame.region, int(-frame.frame.x), int(-frame.frame.y));
      EXPECT_TRUE(copy.pixels() == picture->pixels()) << frame.name;
      ++found;
    }
  }
  // Counted over all pages, so a lost picture is noticed although the loop would not meet it.
  EXPECT_EQ(200u, found);
}

TEST(MultiAtlasMaker, DescribesAPageAsAPropertyList) {
  // The offset is written with its sign turned, and the source size is that of the region, 10x12,
  // not the 90x90 of the frame.
  const TexturePiece piece{Filled(32, 32), {{"hut", {1, 2, 10, 12}, {-3, -4, 90, 90}}}};
  EXPECT_EQ(
      "<key>hut.png</key><dict><key>frame</key><string>{{1,2},{10,12}}</string><key>offset</key>"
      "<string>{3,4}</string><key>rotated</key><false /><key>sourceColorRect</key>"
      "<string>{{0,0},{10,12}}</string><key>sourceSize</key><string>{10,12}</string></dict>",
      std::regex_replace(piece.PropertyList(), std::regex("[\t\n]"), ""));
}

TEST(MultiAtlasMaker, NoNeighbourShinesThrough) {
  std::vector<Ref<Bitmap>> pictures;
  for (uint32_t i = 0; i < 12; ++i) pictures.push_back(Filled(10, 10, 0xFF000000 + i));
  for (const TexturePiece& piece : Pack(pictures))
    for (const AtlasFrame& frame : piece.Frames) {
      const uint32_t own = pictures[size_t(WholeNumber(frame.name))]->pixels().front();
      const int left = int(frame.region.x), top = int(frame.region.y);
      // One pixel beyond each side, corners included, must repeat the picture's own colour,
      // because smooth drawing mixes in what lies next to it. At the page's edge there is nothing
      // before 0 to look at.
      for (int y = std::max(top - 1, 0); y <= top + 10; ++y)
        for (int x = std::max(left - 1, 0); x <= left + 10; ++x) ASSERT_EQ(own, piece.Image->row(y)[x]);
    }
}

TEST(BitmapAtlas, ARegionHasItsOwnTextureAndPlacesToTouch) {
  const Ref<BitmapAtlas> atlas =
      BitmapAtlas::FromBitmapDataList({Draw(40, 40, {20, 0, 20, 20}), Filled(30, 30, kBlue)});
  const AtlasFrame second = *atlas->Find("001");
  // The region of 8 pixels sits 4 in from each side of a texture 12 wide, so x = 3 misses and x =
  // 4 hits.
  atlas->AddRegion({"part", {second.region.x, second.region.y, 8, 8}, {-4, -4, 12, 12}});
  // The same name replaces the entry: the region stays and its picture now begins 20 pixels down.
  atlas->AddRegion({"000", atlas->Find("000")->region, {0, -20, 20, 40}});
  const TextureExt part = atlas->GetTextureExt(*atlas->Find("part")),
                   first = atlas->GetTextureExt(*atlas->Find("000"));
  EXPECT_EQ(12, part.TextureRef->width());
  EXPECT_FALSE(part.BDE.HitTest({3, 11}));
  EXPECT_TRUE(part.BDE.HitTest({4, 11}));
  EXPECT_FALSE(first.BDE.HitTest({0, 19}));
  EXPECT_TRUE(first.BDE.HitTest({0, 20}));
  // Regions must be complete before the first texture is taken; afterwards adding one throws.
  EXPECT_THROW(atlas->AddRegion({"late", second.region, second.frame}), std::logic_error);
}

TEST(MaxRectsBinPack, EachRuleChoosesItsOwnPlace) {
  using Choice = FreeRectangleChoice;
  // The rules part at the second picture, 32x16. At (32, 0) it leaves 0 and 48 pixels, at (0, 32)
  // it leaves 32 and 16. The short side prefers the 0, the long side the 32 over the 48.
  const std::vector<Point> usual = {{0, 0}, {32, 0}, {32, 16}, {48, 16}};
  const std::vector<Point> byLongSide = {{0, 0}, {0, 32}, {32, 0}, {0, 48}};
  for (const Choice choice : {Choice::BEST_SHORT_SIDE_FIT, Choice::BEST_LONG_SIDE_FIT, Choice::BEST_AREA_FIT,
                              Choice::BOTTOM_LEFT_RULE, Choice::CONTACT_POINT_RULE}) {
    MaxRectsBinPack bin(64, 64, false);
    std::vector<Point> places;
    for (const Point& size : std::vector<Point>{{32, 32}, {32, 16}, {16, 48}, {16, 16}}) {
      const auto placed = bin.Insert(int(size.x), int(size.y), choice);
      ASSERT_TRUE(placed);
      places.push_back({placed->x, placed->y});
    }
    EXPECT_TRUE(places == (choice == Choice::BEST_LONG_SIDE_FIT ? byLongSide : usual)) << int(choice);
  }
}

TEST(MaxRectsBinPack, KnowsWhatIsFree) {
  MaxRectsBinPack bin(128, 128, false);
  // What does not fit gives an empty result, not an exception.
  EXPECT_FALSE(bin.Insert(200, 10));
  EXPECT_TRUE(bin.Insert(64, 64));
  // The free rectangles are as large as possible and may overlap: both hold the lower right
  // quarter.
  EXPECT_TRUE((bin.FreeRectangles() == std::vector<Rect>{{0, 64, 128, 64}, {64, 0, 64, 128}}));

  MaxRectsBinPack wide(256, 128);
  // Turning is allowed unless refused, so 10x200 lies down as 200x10 in a bin only 128 high.
  const auto turned = wide.Insert(10, 200);
  EXPECT_TRUE(turned->Rotated && turned->width == 200);
  EXPECT_THROW(MaxRectsBinPack(1000, 64), std::invalid_argument);
}
