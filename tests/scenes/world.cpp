// A grown world to drag about: homes and trees, and pets that find their way between them. A tap on a home
// makes it glow. The pictures come from a content server:
//
//   ./dev server &   ./dev pilot scene:world --server http://127.0.0.1:8117
#include <random>

#include "core/SystemCore.h"
#include "iso/AStar.h"
#include "iso/IsoDisplay.h"
#include "iso/IsoEngine.h"
#include "iso/IsoSpriteAddon.h"
#include "platform/Runtime.h"
#include "platform/data/Package.h"
#include "platform/display/Filter.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"

using namespace iso;
using platform::Painter;

constexpr int kSize = 60, kCell = 32, kGroundTile = 6;

static std::string Url(const std::string& name) {
  return core::SystemCore::CDNUrl() + name + "." + platform::Package::ENDING.data();
}
static std::string Digits(int number) {
  const std::string digits = std::to_string(number);
  return std::string(4 - digits.size(), '0') + digits;
}

namespace {

// The lower tip of its ground is the middle of the picture's lower edge.
class Thing : public IsoDisplay {
 public:
  Thing(const std::string& address, const Id& id, int size) : IsoDisplay(address, id), fSize(size) {}
  void Construct() override {
    IsoDisplay::Construct();
    SetIsoSize(fSize, fSize);
    SetIsInteractive(true);
  }

 protected:
  void DoOnRender() override {
    SetOffset({-texture()->width() / 2, kCell - texture()->height()});
    IsoDisplay::DoOnRender();
  }
  void RollOver() override { setFilter(Make<platform::GlowFilter>(0xFFFF00, 2, 2, 0.5)); }
  void RollOut() override { setFilter(nullptr); }

 private:
  const int fSize;
};

// The ground under a thing, which is seen before its picture has come.
class Plot : public IsoSpriteAddon {
 public:
  explicit Plot(int size) : fSize(size) {}
  void Construct() override {
    IsoSpriteAddon::Construct();
    constexpr uint32_t colours[] = {0x8FC45F, 0xA7CF74, 0x9DD069, 0xB9D6E8, 0xE3B98F};
    const Ref<platform::Quad> ground = Make<platform::Quad>(fSize * kCell, fSize * kCell, colours[fSize % 5]);
    const Ref<platform::Sprite> lying = Make<platform::Sprite>();
    ground->setRotation(M_PI / 4);
    lying->setScaleX(M_SQRT2);
    lying->setScaleY(M_SQRT1_2);
    lying->addChild(ground);
    addChild(lying);
    SetOffset({0, double(kCell - fSize * kCell)});
  }

 private:
  const int fSize;
};

class Pet : public IsoDisplay {
 public:
  Pet(int kind, AStar& ground, const Cell& at)
      : IsoDisplay(Url("!u/" + Digits(kind) + "/" + Digits(kind) + "0210200"), ""),
        fGround(ground),
        fAt(at) {}
  void Construct() override {
    IsoDisplay::Construct();
    AddAction("stand", 0, 4);
    AddAction("walk", 5, 10);
    SetPhase(Random(60));
    SetFPS(6);
    SetIsoSize(1, 1);
    SetOffset({-64, -112});  // its feet stand above the lower edge
    SetPt(MiddleOf(fAt));
    Choose();
  }

  void advanceTime(double seconds) override {
    IsoDisplay::advanceTime(seconds);
    if (fWay.empty()) {
      if ((fRest -= seconds) <= 0) Choose();
      return;
    }
    const Point3 at = Pt(), to = MiddleOf(fWay.front());
    const double x = to.x - at.x, y = to.y - at.y, distance = std::hypot(x, y);
    if (distance > 1) return SetPt({at.x + x / distance, at.y + y / distance});
    fAt = fWay.front();
    fWay.erase(fWay.begin());
    Turn();
  }

 private:
  static int Random(int end) { return int(platform::Runtime::Current().random() * end); }
  static Point3 MiddleOf(const Cell& cell) { return {(cell.x + 0.5) * kCell, (cell.y + 0.5) * kCell}; }

  void Choose() {
    const auto near = [](int from) { return std::clamp(from - 8 + Random(17), 0, kSize - 1); };
    fWay = fGround.Search(fAt, {near(fAt.x), near(fAt.y)}, 0, 200);
    fRest = 1 + Random(4);
    Turn();
  }
  void Turn() {
    RepeatAction(fWay.empty() ? "stand" : "walk");
    if (!fWay.empty()) SetIsMirrored(fWay.front().x - fWay.front().y < fAt.x - fAt.y);
  }

  AStar& fGround;
  Cell fAt;
  std::vector<Cell> fWay;
  double fRest = 0;
};

class World : public IsoEngine {
 public:
  void Construct() override {
    IsoEngine::Construct();
    const Ref<GridDisplay> ground = Make<GridDisplay>(kSize, kSize, kCell, kCell);
    AddLayer(ground);
    for (int x = 0; x < kSize; x += kGroundTile)
      for (int y = 0; y < kSize; y += kGroundTile) {
        const Ref<IsoDisplay> tile = Make<IsoDisplay>(Url("!w/grass-6x6-final"));
        tile->SetOffset({-kGroundTile * kCell, 0});
        ground->addChild(tile);
        tile->SetIsoPt({x, y});
      }
    AddLayer(fLand);
    AddLayer(fContent);

    constexpr struct {
      int picture, size, count;
    } homes[] = {{3, 6, 8},  {1, 6, 8},  {2, 6, 6},  {4, 6, 4},   {34, 5, 2},
                 {38, 5, 2}, {37, 5, 2}, {22, 3, 8}, {201, 3, 8}, {200, 2, 20}};
    for (const auto& home : homes)
      for (int i = 0; i < home.count; ++i)
        if (const std::optional<Cell> place = FindPlace(home.size))
          Add(Make<Thing>(Url("!b/" + Digits(home.picture) + "01"), "", home.size), *place, home.size);
    for (int i = 0; i < 120; ++i)
      if (const std::optional<Cell> place = FindPlace(2))
        Add(Make<Thing>(Url("!b/!b"), Digits(46 + i % 12), 2), *place, 2);
    for (int i = 0; i < 80; ++i)
      if (const std::optional<Cell> place = FindPlace(1))
        fContent->addChild(Make<Pet>(1 + i % 16, fGround, *place));
    MoveCamera(0, kSize * kCell / 2);
  }

 private:
  std::optional<Cell> FindPlace(int size) {
    for (int tries = 0; tries < 200; ++tries) {
      const auto random = [&] { return size - 1 + int(fRandom() % uint32_t(kSize - size + 1)); };
      const Cell cell{random(), random()};
      if (!Covers(cell, size, [this](const Cell& c) { return fGround.IsOccupied(c); })) return cell;
    }
    return {};
  }
  template <class F>
  static bool Covers(const Cell& cell, int size, const F& any) {
    bool found = false;
    for (int x = 0; x < size; ++x)
      for (int y = 0; y < size; ++y) found = any(Cell{cell.x - x, cell.y - y}) || found;
    return found;
  }
  void Add(const Ref<Thing>& thing, const Cell& cell, int size) {
    const Ref<Plot> plot = Make<Plot>(size);
    fLand->addChild(plot);
    plot->SetIsoPt(cell);
    fContent->addChild(thing);
    thing->SetIsoPt(cell);
    Covers(cell, size, [this](const Cell& c) { return fGround.Occupy(c), false; });
  }

  AStar fGround{kSize, kSize};
  std::mt19937 fRandom{5};
  const Ref<GridDisplay> fLand = Make<GridDisplay>(kSize, kSize, kCell, kCell);
  const Ref<GridDisplay> fContent = Make<GridDisplay>(kSize, kSize, kCell, kCell);
};

}  // namespace

SCENE(world) {
  root.addChild(Make<platform::Quad>(4000, 4000, 0x6FA53B));
  root.addChild(Make<World>());
}
