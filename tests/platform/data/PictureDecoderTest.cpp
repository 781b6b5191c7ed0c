#include "platform/data/PictureDecoder.h"

#include <gtest/gtest.h>

#include "platform/Runtime.h"
#include "platform/data/Package.h"

using namespace platform;

struct Decoding {
  explicit Decoding(Bytes bytes) { decoder->load(std::move(bytes)); }
  const Ref<PictureDecoder> decoder = Make<PictureDecoder>();
  std::optional<DecodedFile> file;
  std::string error;
  Connection complete = decoder->onComplete.add([this](const DecodedFile& decoded) { file = decoded; });
  Connection failed = decoder->onError.add([this](const std::string& text) { error = text; });
};

TEST(PictureDecoder, TellsInALaterTurnWhatAFileHolds) {
  const Bytes png = EncodePng(Bitmap(3, 2, 0xFF123456));
  Decoding picture(png), damaged(Bytes("gif")),
      package(Package{{{Package::TEXT, "MATLAS1_INFO", Bytes("<a/>")},
                       {Package::PICTURE, "ATLAS_GFX", png},
                       {Package::FRAME, "", Bytes("damaged")},
                       {Package::FRAME, "", png}}}
                  .write());
  EXPECT_FALSE(picture.file);
  Runtime::Current().advance(1);
  ASSERT_TRUE(picture.file && package.file);
  EXPECT_EQ(0xFF123456, picture.file->frames.at(0)->pixel(2, 1));
  EXPECT_EQ("damaged picture: neither PNG, JPEG nor WebP", damaged.error);
  EXPECT_EQ(damaged.error, Log::Entries().at(0).Message);

  EXPECT_EQ("<a/>", std::get<std::string>(package.file->symbols["MATLAS1_INFO"]));
  EXPECT_EQ(3, std::get<Ref<Bitmap>>(package.file->symbols["ATLAS_GFX"])->width());
  ASSERT_EQ(2u, package.file->frames.size());
  EXPECT_FALSE(package.file->frames[0]);
  EXPECT_TRUE(package.file->frames[1]);
}

TEST(PictureDecoder, NoEventComesOnceItIsDisposedOrLoadsAnother) {
  Decoding disposed(Bytes("a")), replaced(Bytes("PAK1"));
  disposed.decoder->dispose();
  replaced.decoder->load(Bytes("b"));
  Runtime::Current().advance(1);
  EXPECT_EQ("", disposed.error);
  EXPECT_FALSE(replaced.file);
  EXPECT_NE("", replaced.error);
}
