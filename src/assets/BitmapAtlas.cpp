#include "assets/BitmapAtlas.h"

#include "assets/MaxRectsBinPack.h"
#include "base/text/Strings.h"
#include "platform/display/PixelPage.h"

namespace assets {

BitmapAtlas::BitmapAtlas(Pages pages, std::vector<AtlasFrame> frames, double scale)
    : fPages(std::move(pages)), fScale(scale), fTextures(fPages.size()) {
  Take(std::move(frames));
}

void BitmapAtlas::Take(std::vector<AtlasFrame> frames) {
  fFrames = std::move(frames);
  std::erase_if(fFrames, [&](const AtlasFrame& frame) { return !IsOnPage(frame); });
  std::reverse(fFrames.begin(), fFrames.end());
  std::stable_sort(fFrames.begin(), fFrames.end(),
                   [](const AtlasFrame& a, const AtlasFrame& b) { return a.name < b.name; });
  const auto isSame = [](const AtlasFrame& a, const AtlasFrame& b) { return a.name == b.name; };
  fFrames.erase(std::unique(fFrames.begin(), fFrames.end(), isSame), fFrames.end());
  fShown.resize(fFrames.size());
}

void BitmapAtlas::AddRegion(const AtlasFrame& frame) {
  if (std::any_of(fShown.begin(), fShown.end(), [](const Ref<Texture>& shown) { return shown != nullptr; }))
    throw std::logic_error("Regions are added before the atlas is shown");
  std::vector<AtlasFrame> frames = fFrames;
  frames.push_back(frame);
  Take(std::move(frames));
}

// Descriptions come from outside.
bool BitmapAtlas::IsOnPage(const AtlasFrame& f) const {
  if (f.page < 0 || size_t(f.page) >= fPages.size()) return false;
  const Bitmap& page = *fPages[size_t(f.page)];
  const Rect& r = f.region;
  return r.x >= 0 && r.y >= 0 && r.right() * fScale <= page.width() && r.bottom() * fScale <= page.height() &&
         !r.isEmpty() && Bitmap::isSize(int64_t(f.frame.width), int64_t(f.frame.height));
}

Ref<BitmapAtlas> BitmapAtlas::FromBitmapDataList(const Pages& pictures, int width, int height) {
  std::vector<AtlasImage> images;
  double pixels = 0;
  for (const Ref<Bitmap>& picture : pictures) {
    images.emplace_back(base::Strings::Format("{0:000}", images.size()), picture);
    pixels += images.back().crop.width * images.back().crop.height;
  }
  for (bool isWidth = true; 0.6 * width * height < pixels; isWidth = !isWidth)
    (isWidth ? width : height) *= 2;

  const auto place = [&] {
    MaxRectsBinPack bin(width, height, false);
    for (AtlasImage& image : images) {
      const auto placed = bin.Insert(image.Width(), image.Height());
      if (!placed) return false;
      image.x = int(placed->x);
      image.y = int(placed->y);
    }
    return true;
  };
  while (!place()) width *= 2, height *= 2;

  const Ref<Bitmap> page = Make<Bitmap>(width, height);
  std::vector<AtlasFrame> frames;
  for (const AtlasImage& image : images) {
    image.Draw(*page);
    frames.push_back(image.Frame());
  }
  return Make<BitmapAtlas>(Pages{page}, std::move(frames));
}

std::span<const AtlasFrame> BitmapAtlas::FramesFrom(std::string_view name) const {
  const auto first =
      std::lower_bound(fFrames.begin(), fFrames.end(), name,
                       [](const AtlasFrame& f, std::string_view text) { return f.name < text; });
  return std::span(fFrames).subspan(size_t(first - fFrames.begin()));
}

const AtlasFrame* BitmapAtlas::Find(std::string_view name) const {
  const std::span<const AtlasFrame> frames = FramesFrom(name);
  return !frames.empty() && frames.front().name == name ? &frames.front() : nullptr;
}

std::span<const AtlasFrame> BitmapAtlas::FramesWith(std::string_view prefix) const {
  const std::span<const AtlasFrame> frames = FramesFrom(prefix);
  const auto end = std::find_if_not(frames.begin(), frames.end(),
                                    [&](const AtlasFrame& f) { return f.name.starts_with(prefix); });
  return frames.first(size_t(end - frames.begin()));
}

const Ref<Texture>& BitmapAtlas::PageTexture(size_t page) {
  Ref<Texture>& texture = fTextures.at(page);
  if (texture) return texture;
  texture = Make<Texture>(*fPages[page], fScale);
  texture->source = Source;
  InstanceCounter::Register(*texture);
  const auto isWhole = [&](const platform::PixelPage& pixels, const Bitmap& bitmap) {  // not kept smaller
    return pixels.width() == bitmap.width() && pixels.height() == bitmap.height();
  };
  if (isWhole(*texture->page(), *fPages[page])) fPages[page] = nullptr;
  return texture;
}

const Ref<Texture>& BitmapAtlas::GetTexture(const AtlasFrame& frame) {
  Ref<Texture>& texture = fShown.at(size_t(&frame - fFrames.data()));
  if (texture) return texture;
  const Ref<Texture>& page = PageTexture(size_t(frame.page));
  const Rect whole{0, 0, page->width(), page->height()};
  texture =
      frame.region == whole && frame.frame == whole ? page : Make<Texture>(page, frame.region, frame.frame);
  return texture;
}

TextureExt BitmapAtlas::GetTextureExt(const AtlasFrame& frame, double sampling) {
  return {GetTexture(frame), PixelHitArea::CreateHitArea(*GetBitmap(frame), sampling)};
}

Ref<Bitmap> BitmapAtlas::GetPage(size_t page) const {
  const Ref<Bitmap>& pixels = fPages.at(page);
  return pixels ? pixels : fTextures.at(page)->picture();
}

Ref<Bitmap> BitmapAtlas::GetBitmap(const AtlasFrame& f) const {
  const Ref<Bitmap> page = GetPage(size_t(f.page));
  const auto pixels = [&](double units) { return int(units * fScale); };
  const Ref<Bitmap> picture = Make<Bitmap>(pixels(f.frame.width), pixels(f.frame.height));
  const Rect& r = f.region;
  picture->copyPixels(*page, {r.x * fScale, r.y * fScale, r.width * fScale, r.height * fScale},
                      pixels(0 - f.frame.x), pixels(0 - f.frame.y));
  return picture;
}

std::vector<Ref<Bitmap>> BitmapAtlas::ToBitmapDataList() const {
  std::vector<Ref<Bitmap>> pictures;
  for (const AtlasFrame& frame : fFrames) pictures.push_back(GetBitmap(frame));
  return pictures;
}

void BitmapAtlas::NeedHitAreas(double sampling) {
  if (sampling == 0 || (!fHitAreas.empty() && fHitAreas.front().Sampling() >= sampling)) return;
  fHitAreas.clear();
  for (size_t i = 0; i < fPages.size(); ++i)
    fHitAreas.push_back(PixelHitArea::CreateHitArea(*GetPage(i), sampling));
}

bool BitmapAtlas::HitTest(const AtlasFrame& f, const Point& p) const {
  if (!Rect{0, 0, f.frame.width, f.frame.height}.contains(p)) return false;
  if (fHitAreas.empty()) return true;
  const Point onPage{p.x + f.frame.x + f.region.x, p.y + f.frame.y + f.region.y};
  return f.region.contains(onPage) &&
         fHitAreas.at(size_t(f.page)).HitTest({onPage.x * fScale, onPage.y * fScale});
}

int64_t BitmapAtlas::MemoryUsed() const {
  int64_t bytes = 0;
  for (const Ref<Texture>& texture : fTextures)
    if (texture) bytes += int64_t(texture->nativeWidth()) * texture->nativeHeight() * 4;
  return bytes;
}

void BitmapAtlas::DoDispose() {
  for (const Ref<Texture>& texture : fTextures)
    if (texture) texture->dispose();
}

}  // namespace assets
