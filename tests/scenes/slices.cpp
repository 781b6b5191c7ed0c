// Panels, bars and tiles at sizes that show whether their parts meet.
#include "platform/data/Bitmap.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/image/ThreeSliceImage.h"
#include "ui/image/TiledImage.h"

using namespace ui;

// A picture whose ends, edges and middle can be told apart.
static Ref<Texture> Pattern(int width, int height, int cell) {
  platform::Bitmap picture(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const bool isEdge = x == 0 || y == 0 || x == width - 1 || y == height - 1;
      picture.row(y)[x] = isEdge ? 0xFF20352B : (x / cell + y / cell) % 2 ? 0xFFFFC145 : 0xFFFF8552;
    }
  return Make<Texture>(picture);
}

static void Place(Sprite& root, const Ref<CutImage>& image, double x, double y, double width, double height) {
  image->setX(x);
  image->setY(y);
  image->setWidth(width);
  image->setHeight(height);
  root.addChild(image);
}

SCENE(slices) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  const auto panel = Make<NineSliceTextures>(Pattern(12, 12, 4), Rect{4, 4, 4, 4});
  const auto bar = Make<ThreeSliceTextures>(Pattern(12, 12, 4), 4, 4);
  const auto pillar = Make<ThreeSliceTextures>(Pattern(12, 12, 4), 4, 4, "vertical");
  double x = 20;
  for (const double size : {3, 7, 8, 9, 12, 25, 61}) {
    Place(root, Make<NineSliceImage>(panel), x, 20, size, size);
    Place(root, Make<ThreeSliceImage>(bar), x, 100, size, 12);
    Place(root, Make<ThreeSliceImage>(bar), x, 120, size, 20);
    Place(root, Make<ThreeSliceImage>(pillar), x, 150, 12, size);
    x += size + 12;
  }
  Place(root, Make<NineSliceImage>(panel, 2.0), x, 20, 80, 61);
  Place(root, Make<NineSliceImage>(PlainTheme::Panel(0x5AA9E6, 12)), x, 100, 130.5, 40.5);
  Place(root, Make<NineSliceImage>(PlainTheme::Panel(0xB388EB, 12)), x, 150, 30, 20);

  Place(root, Make<TiledImage>(Pattern(30, 20, 5)), 20, 240, 100, 50);
  Place(root, Make<TiledImage>(Pattern(30, 20, 5)), 140, 240, 90, 60);
  Place(root, Make<TiledImage>(Pattern(30, 20, 5), 0.5), 250, 240, 100, 50);
}
