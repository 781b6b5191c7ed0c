#include "platform/data/Picture.h"

#include <gtest/gtest.h>

#include <fstream>

#include "tests/support/Damage.h"

using namespace platform;

static Bytes Sample(const std::string& name) {
  std::ifstream file("tests/platform/data/samples/" + name, std::ios::binary);
  return Bytes(std::string(std::istreambuf_iterator<char>(file), {}));
}

static Ref<Bitmap> Gradient(int width, int height) {
  Ref<Bitmap> bitmap = Make<Bitmap>(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      bitmap->row(y)[x] =
          uint32_t(x * 255 / width) << 24 | uint32_t(y * 8) << 16 | uint32_t(x * 8) << 8 | 0x55;
  return bitmap;
}

static void ExpectNear(uint32_t want, uint32_t colour, int tolerance) {
  for (const int shift : {24, 16, 8, 0})
    EXPECT_NEAR(int(want >> shift & 0xFF), int(colour >> shift & 0xFF), tolerance) << std::hex << colour;
}

TEST(Picture, APngKeepsEveryPixelAndItsHiddenColour) {
  const Ref<Bitmap> bitmap = Gradient(31, 17);
  const Result<Ref<Bitmap>> read = DecodePicture(EncodePng(*bitmap));
  ASSERT_TRUE(read);
  EXPECT_FALSE(read->isOpaque());
  EXPECT_EQ(bitmap->pixels(), read->pixels());
  EXPECT_EQ(0x00080055u, read->pixel(0, 1));
  const Ref<Bitmap> opaque = Make<Bitmap>(3, 2, 0x123456, true);
  EXPECT_EQ(opaque->pixels(), DecodePicture(EncodePng(*opaque))->pixels());
}

TEST(Picture, AJpegLaysTransparentPixelsOverWhite) {
  Ref<Bitmap> bitmap = Make<Bitmap>(32, 32, 0x80000000);
  std::fill_n(bitmap->row(0), 16 * 32, 0x00FF0000);
  const Result<Ref<Bitmap>> read = DecodePicture(EncodeJpeg(*bitmap, 98));
  ASSERT_TRUE(read && read->isOpaque());
  ExpectNear(0xFFFFFFFF, read->pixel(5, 5), 3);
  ExpectNear(0xFF7F7F7F, read->pixel(5, 27), 3);
}

TEST(Picture, EveryKindOfFileGivesTheSamePixels) {
  struct Case {
    const char* file;
    uint32_t left, right;
    int tolerance;
  };
  const Case cases[] = {
      {"palette.png", 0xFFC82850, 0x001478DC, 0},  // one bit a pixel, interlaced, a hidden colour
      {"grey.png", 0xFF0A0A0A, 0xFFF0F0F0, 0},     // 16 bits a pixel, a gamma that must not count
      {"progressive.jpg", 0xFFC82850, 0xFF1478DC, 6}, {"cmyk.jpg", 0xFFC82850, 0xFF1478DC, 6},
      {"small.webp", 0xFFC82850, 0xFF1478DC, 6},
  };
  for (const Case& c : cases) {
    const Result<Ref<Bitmap>> read = DecodePicture(Sample(c.file));
    ASSERT_TRUE(read) << c.file << read.error;
    ExpectNear(c.left, read->pixel(2, 8), c.tolerance);
    ExpectNear(c.right, read->pixel(13, 8), c.tolerance);
  }
}

TEST(Picture, AForgedSizeTakesNoMemory) {
  Bytes bytes = EncodeJpeg(*Gradient(4, 4));
  const size_t size = bytes.Text().find("\xFF\xC0") + 5;
  for (const int large : {0x0F, 0xFF}) {
    bytes[size] = bytes[size + 2] = uint8_t(large);
    EXPECT_EQ("damaged JPEG: impossible size", DecodePicture(bytes).error);
  }
}

TEST(Picture, DamagedFilesGiveAnErrorAndALogLine) {
  EXPECT_EQ("damaged picture: neither PNG, JPEG nor WebP", DecodePicture(Bytes("GIF89a")).error);
  EXPECT_EQ("damaged picture: neither PNG, JPEG nor WebP", Log::Entries().at(0).Message);
  const Bytes samples[] = {EncodePng(*Gradient(9, 9)), EncodeJpeg(*Gradient(9, 9)), Sample("palette.png"),
                           Sample("grey.png"),         Sample("progressive.jpg"),   Sample("cmyk.jpg")};
  for (const Bytes& sample : samples) {
    EXPECT_FALSE(DecodePicture(Bytes(sample.begin(), sample.end() - 20)));
    ReadDamaged(sample, 2000, [](const Bytes& bytes) { DecodePicture(bytes); });
  }
}
