/*
 * Checks the arithmetic that leads from a bitmap to what is drawn: sizes in points, pixels of the
 * page and the corners of a piece. Textures are cut from pages or from other regions, and ending a
 * page ends its regions. Image and QuadBatch are then measured on top of such textures.
 */
#include "platform/display/Texture.h"

#include <gtest/gtest.h>

#include "platform/data/Bitmap.h"
#include "platform/display/PixelPage.h"
#include "platform/display/QuadBatch.h"

using namespace platform;

TEST(Texture, ARegionIsAsLargeAsItsUntrimmedPicture) {
  const Ref<Texture> page = Make<Texture>(Bitmap(200, 100), 2);
  EXPECT_EQ(100, page->width());
  // The second rectangle is the untrimmed frame. Its offset of -5, -10 puts the kept 30 × 20 at 5,
  // 10 inside 40 × 50, so the bottom is 10 + 20 = 30. At scale 2 the pixels start at 10 × 2 = 20
  // and end at (5 + 20) × 2 = 50; texture coordinates count four to a pixel.
  const Ref<Texture> pet = Make<Texture>(page, Rect{10, 5, 30, 20}, Rect{-5, -10, 40, 50});
  EXPECT_EQ(40, pet->width());
  EXPECT_EQ(50, pet->height());
  EXPECT_EQ(60, pet->nativeWidth());
  EXPECT_EQ(5, pet->piece().left);
  EXPECT_EQ(30, pet->piece().bottom);
  EXPECT_EQ(20 * 4, pet->piece().pixels.u0);
  EXPECT_EQ(50 * 4, pet->piece().pixels.v1);
  // A region of a region adds up the offsets: (10 + 1) × 2 = 22 pixels.
  const Ref<Texture> eye = Make<Texture>(pet, Rect{1, 1, 2, 2});
  EXPECT_EQ(22 * 4, eye->piece().pixels.u0);
}

TEST(Texture, AnEndedPageEndsAllItsRegions) {
  const Ref<Texture> page = Make<Texture>(Bitmap(8, 8));
  const Ref<Texture> first = Make<Texture>(page), second = Make<Texture>(page);
  first->dispose();
  EXPECT_FALSE(first->canDraw());
  EXPECT_TRUE(second->canDraw());
  page->dispose();
  EXPECT_FALSE(second->canDraw());
}

TEST(Texture, AHugePictureIsKeptSmallerAndDrawnAtItsSize) {
  const Ref<Texture> photo = Make<Texture>(Bitmap(5000, 100));
  EXPECT_EQ(5000, photo->width());
  EXPECT_EQ(5000, photo->piece().right);
  EXPECT_EQ(4096, photo->nativeWidth());
  EXPECT_EQ(4096 * 4, photo->piece().pixels.u1);
}

TEST(Image, ANewTextureKeepsTheStretch) {
  const Ref<Image> image = Make<Image>(Make<Texture>(Bitmap(10, 10)));
  // The stretch is a factor and not a width: 20 / 10 = 2, which makes 80 of the new 40. The height
  // was never stretched and follows the picture.
  image->setWidth(20);
  image->setTexture(Make<Texture>(Bitmap(40, 30)));
  EXPECT_EQ(80, image->width());
  EXPECT_EQ(30, image->height());
  image->readjustSize();
  EXPECT_EQ(40, image->width());
  EXPECT_THROW(image->setSmoothing("trilinear"), std::invalid_argument);
  EXPECT_EQ("bilinear", image->smoothing());
}

TEST(Image, ACutTileShowsTheTopLeftPartAndNotASqueezedCopy) {
  const Ref<Texture> page = Make<Texture>(Bitmap(100, 100));
  const Ref<Texture> trimmed = Make<Texture>(page, Rect{0, 0, 20, 20}, Rect{-10, 0, 40, 20});
  // The picture covers 10 to 30 of a frame 40 wide, so the left half shows its first 10 columns.
  // That half is drawn over the full 40, which moves the picture's start from 10 to 20.
  const TexturePiece half = trimmed->pieceOf({0, 0, 0.5, 1});  // its left half holds 10 of the 20 columns
  EXPECT_EQ(20, half.left);
  EXPECT_EQ(40, half.right);
  EXPECT_EQ(10 * 4, half.pixels.u1);
  EXPECT_EQ(0, trimmed->pieceOf({0, 0, 0.25, 1}).right);  // nothing but the trimmed margin
}

TEST(QuadBatch, IsAsLargeAsWhatWasAdded) {
  const Ref<Image> stamp = Make<Image>(Make<Texture>(Bitmap(10, 10)));
  const Ref<QuadBatch> batch = Make<QuadBatch>();
  stamp->setX(5);
  batch->addImage(*stamp);
  stamp->setX(50);
  batch->addImage(*stamp);
  // The stamps cover 5 to 15 and 50 to 60, and the bounds span both: x is 5, the width 60 - 5 =
  // 55.
  EXPECT_EQ((Rect{5, 0, 55, 10}), batch->bounds());
  batch->reset();
  EXPECT_EQ(0, batch->numQuads());
  EXPECT_EQ((Rect{0, 0, 0, 0}), batch->bounds());
}
