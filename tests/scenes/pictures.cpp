// Pictures that come with the program, and others that a content server sends when there is one:
//
//   ./dev server --control &   ./dev pilot scene:pictures --server http://127.0.0.1:8117
#include "assets/AssetManager.h"
#include "assets/DynamicClip.h"
#include "core/SystemCore.h"
#include "platform/data/Package.h"
#include "platform/data/Picture.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/text/Label.h"

using namespace assets;
using platform::Package, platform::Quad, platform::Sprite;

static void Fill(Bitmap& picture, double x, double y, double radiusX, double radiusY, uint32_t colour) {
  for (int row = 0; row < picture.height(); ++row)
    for (int column = 0; column < picture.width(); ++column) {
      const double distance = std::hypot((column + 0.5 - x) / radiusX, (row + 0.5 - y) / radiusY);
      const double inside = std::clamp((1 - distance) * std::min(radiusX, radiusY) + 0.5, 0.0, 1.0);
      uint32_t& pixel = picture.row(row)[column];
      pixel = platform::Over(pixel, uint32_t((colour >> 24) * inside) << 24 | (colour & 0xFFFFFF));
    }
}

// A ball with a face hops once.
static Bytes DrawHop() {
  Package package;
  for (int i = 0; i < 8; ++i) {
    const double height = 5 * std::min(i, 8 - i);
    Bitmap frame(64, 64);
    Fill(frame, 32, 58, 20 - height / 2, 4, 0x60000000);
    Fill(frame, 32, 42 - height, 16, i == 0 ? 14 : 17, 0xFFFFC145);
    for (const int eye : {34, 42}) Fill(frame, eye, 38 - height, 2, i == 4 ? 0.6 : 3, 0xFF20352B);
    package.entries.push_back({Package::FRAME, "", platform::EncodePng(frame)});
  }
  return package.write();
}

// On a pad of the size that it will have.
static void Place(Sprite& root, const Ref<DynamicSprite>& sprite, double x, double y, double width,
                  double height, const std::string& caption) {
  const Ref<Quad> pad = Make<Quad>(width, height, 0x2F6B4C);
  for (const Ref<DisplayObject>& object : std::initializer_list<Ref<DisplayObject>>{pad, sprite}) {
    object->setX(x);
    object->setY(y);
    root.addChild(object);
  }
  const Ref<ui::Label> label = Make<ui::Label>(caption);
  label->setX(x);
  label->setY(y + height + 4);
  root.addChild(label);
}

static Ref<DynamicClip> Hop(const std::string& id = "", int fps = 12) {
  const Ref<DynamicClip> clip = Make<DynamicClip>("hop", id, true);
  clip->SetFPS(fps);
  return clip;
}

SCENE(pictures) {
  PlainTheme::Start();
  root.addChild(Make<Quad>(4000, 4000, 0x3B7A57));
  if (!AssetManager::GetAtlas("hop")) AssetManager::RegisterLocalContainerAtlas("hop", DrawHop());

  Place(root, Hop(), 20, 20, 64, 64, "12 a second");
  Place(root, Hop("", 30), 130, 20, 64, 64, "30");
  Place(root, Hop("0004"), 240, 20, 64, 64, "one frame");
  const Ref<DynamicClip> range = Hop();
  range->Repeat(2, 6);
  Place(root, range, 350, 20, 64, 64, "in the air");
  const Ref<DynamicClip> wide = Hop();
  wide->setWidth(128);
  Place(root, wide, 460, 20, 128, 64, "128 wide");
  const Ref<DynamicClip> dark = Hop();
  dark->setColour(0);
  Place(root, dark, 640, 20, 64, 64, "a silhouette");

  const struct {
    const char *address, *id;
    double x, y, width, height;
    const char* caption;
  } served[] = {
      {"!u/0001/00010210200.pak", "", 20, 130, 128, 128, "a pet of the world"},
      {"!u/0001/00010020300.pak", "", 170, 130, 256, 256, "walking"},
      {"!b/000102.pak", "", 450, 130, 128, 128, "a building"},
      {"!i/!m/market-tiles-atlas.pak", "tile-market-Pets", 450, 290, 220, 220, "a frame of an atlas"},
      {"!i/!v/icon-friends-empty.wdp", "", 20, 290, 64, 64, "any ending"},
      {"!i/none.png", "", 20, 400, 64, 64, "never there"},
  };
  for (const auto& picture : served)
    Place(root, Make<DynamicClip>(core::SystemCore::CDNUrl() + picture.address, picture.id, true), picture.x,
          picture.y, picture.width, picture.height, picture.caption);
}
