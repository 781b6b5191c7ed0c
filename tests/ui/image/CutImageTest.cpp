#include "platform/data/Bitmap.h"
#include "platform/display/Image.h"
#include "platform/sdl/Host.h"
#include "tests/ui/UITest.h"
#include "ui/StateSkins.h"
#include "ui/image/ImageRect.h"
#include "ui/image/NineSliceImage.h"
#include "ui/image/ThreeSliceImage.h"
#include "ui/image/TiledImage.h"

using namespace ui;

// Each letter is a pixel of its own colour.
static Ref<Texture> Draw(const std::string& letters, bool isVertical = false) {
  const int count = int(letters.size());
  platform::Bitmap bitmap(isVertical ? 1 : count, isVertical ? count : 1);
  for (int i = 0; i < count; ++i)
    bitmap.row(isVertical ? i : 0)[isVertical ? 0 : i] = 0xFF000000 | letters[size_t(i)];
  return Make<Texture>(bitmap);
}

struct CutImageTest : testing::Test {
  std::string Read(const Ref<CutImage>& image, bool isVertical = false) {
    image->setSmoothing("none");
    const Ref<platform::Bitmap> picture =
        platform::Display::renderToBitmap(*image, int(image->width()) + 1, int(image->height()) + 1);
    std::string letters;
    for (int i = 0; picture->pixel(isVertical ? 0 : i, isVertical ? i : 0) != 0; ++i)
      letters += char(picture->pixel(isVertical ? 0 : i, isVertical ? i : 0));
    return letters;
  }
  std::string Read(const Ref<CutImage>& image, double width, double height) {
    image->setWidth(width);
    image->setHeight(height);
    return Read(image);
  }
  platform::Host host{{.width = 40, .height = 40, .isOffscreen = true}};
};

TEST_F(CutImageTest, NineSlicesKeepTheirCornersAsLongAsThereIsRoom) {
  const auto slices = Make<NineSliceTextures>(Draw("aabcdd"), Rect{2, 0, 2, 1});
  const Ref<NineSliceImage> image = Make<NineSliceImage>(slices);
  EXPECT_EQ("aabcdd", Read(image));
  EXPECT_EQ("aabbbcccdd", Read(image, 10, 3));
  EXPECT_EQ("aadd", Read(image, 4, 1));
  EXPECT_EQ("ad", Read(image, 2, 1));
  EXPECT_EQ("", Read(image, 0, 1));
  image->setTextureScale(2);
  EXPECT_EQ("aaaabbccdddd", Read(image, 12, 1));
  image->readjustSize();
  EXPECT_EQ(2, image->height());
  EXPECT_THROW(image->setTextures(nullptr), std::invalid_argument);
}

TEST_F(CutImageTest, TheEndsOfThreeSlicesScaleWithTheOtherSide) {
  const auto bar = Make<ThreeSliceTextures>(Draw("abc"), 1, 1);
  EXPECT_EQ("aabbbbcc", Read(Make<ThreeSliceImage>(bar), 8, 2));
  const auto pillar = Make<ThreeSliceTextures>(Draw("abc", true), 1, 1, "vertical");
  const Ref<ThreeSliceImage> image = Make<ThreeSliceImage>(pillar);
  image->setHeight(7);
  EXPECT_EQ("abbbbbc", Read(image, true));
}

TEST_F(CutImageTest, TrimmedTexturesAreCutWhereTheirFullPictureWouldBe) {
  // A pixel is missing on each side of "·bcd·".
  const Ref<Texture> trimmed = Make<Texture>(Draw("bcd"), std::nullopt, Rect{-1, 0, 5, 1});
  const auto slices = Make<NineSliceTextures>(trimmed, Rect{2, 0, 1, 1});
  const Ref<NineSliceImage> image = Make<NineSliceImage>(slices);
  image->setWidth(8);
  const Ref<platform::Bitmap> picture = platform::Display::renderToBitmap(*image, 8, 1);
  std::string letters;
  for (int i = 0; i < 8; ++i) letters += picture->pixel(i, 0) ? char(picture->pixel(i, 0)) : '-';
  EXPECT_EQ("-bccccd-", letters);
}

TEST_F(CutImageTest, TheLastTileIsCutNotSqueezed) {
  const Ref<TiledImage> image = Make<TiledImage>(Draw("abc"));
  EXPECT_EQ("abcabcab", Read(image, 8, 2));
  EXPECT_EQ("abcabc", Read(image, 6, 1));
}

TEST_F(CutImageTest, AScrolledImageShowsAWindowOfItsPicture) {
  const Ref<ImageRect> image = Make<ImageRect>(Draw("abcdef"));
  image->setScrollRect(Rect{2, 0, 3, 1});
  image->setX(-3.5);
  EXPECT_EQ(-3, image->x());
  EXPECT_EQ(3, image->width());
  const Ref<platform::Bitmap> picture = platform::Display::renderToBitmap(*image, 6, 1);
  std::string letters;
  for (int i = 0; picture->pixel(i, 0); ++i) letters += char(picture->pixel(i, 0));
  EXPECT_EQ("cde", letters);
}

TEST_F(CutImageTest, SkinsReuseWhatIsShownAndKeepTheirSize) {
  const Ref<StateSkins> skins = Make<StateSkins>();
  const Ref<UIControl> button = Make<UIControl>();
  skins->DefaultValue = Ref<Object>(Draw("ab"));
  skins->SetValueForState(Ref<Object>(Draw("abcd")), "down");
  skins->SetValueForState(0xFF0000, "hover");
  EXPECT_THROW(skins->SetValueForState("red", "hover"), std::invalid_argument);

  const Ref<DisplayObject> up = As<DisplayObject>(skins->UpdateValue(*button, "up"));
  EXPECT_EQ(2, up->width());
  EXPECT_TRUE(As<DisplayObject>(skins->UpdateValue(*button, "down", Ref<Object>(up))) == up);
  EXPECT_EQ(4, up->width());
  skins->DisplayObjectProperties = {{"width", 24}};
  skins->UpdateValue(*button, "up", Ref<Object>(up));
  EXPECT_EQ(24, up->width());
  EXPECT_FALSE(As<platform::Image>(skins->UpdateValue(*button, "hover", Ref<Object>(up))));

  skins->SetValueHandler<std::string>([](const Var& name, const Ref<DisplayObject>&) {
    return Make<platform::Quad>(double(ToText(name).size()), 1);
  });
  skins->SetValueForState("red", "hover");
  skins->DisplayObjectProperties.clear();
  EXPECT_EQ(3, As<DisplayObject>(skins->UpdateValue(*button, "hover"))->width());
  skins->ClearValueHandler<std::string>();
  EXPECT_THROW(skins->UpdateValue(*button, "hover"), std::invalid_argument);
}
