// 20,000 moving, blended sprites of 16 pixels against SFML, in processor time a frame: bare quads against its
// VertexArray, and the whole display tree against its Sprite.
//
// First both draw the same pictures. Then the program starts itself again with a graphics driver that draws
// nothing, which leaves the cost of the two libraries. Neither shows its frames: that is the window system's
// work.
#include <unistd.h>
#include <SFML/Graphics.hpp>

#include <condition_variable>
#include <mutex>
#include <thread>

#include "bench/Compare.h"
#include "platform/display/Display.h"
#include "platform/display/QuadBatch.h"
#include "platform/sdl/Host.h"

using namespace platform;

constexpr int kWidth = 800, kHeight = 600, kSprites = 20000, kSize = 16, kTiles = 4;

struct Mover {
  float x, y;
  int tile;
  uint32_t tint;
};
using Movers = std::vector<Mover>;

// Those of each texture.
static std::vector<Movers> MakeMovers(int textures) {
  std::vector<Movers> all;
  for (int i = 0; i < kSprites; ++i) {
    const int x = i * 37 % (kWidth - 2 * kSize), y = i * 91 % (kHeight - 2 * kSize);
    all.resize(size_t(textures));
    all[size_t(i % textures)].push_back(
        {float(x), float(y), i % (kTiles * kTiles), i % 4 ? 0xFFFFFFu : 0xFF8040u});
  }
  return all;
}
static float ShiftOf(int frame) { return float(frame % kSize); }

static uint32_t PixelOf(int texture, int x, int y) {
  const uint32_t alpha = (x + y) % kSize < 8 ? 255 : 128;
  return alpha << 24 | uint32_t(texture * 30 + 20) << 16 | uint32_t(x * 4) << 8 | uint32_t(y * 4);
}
static Rect TileArea(int tile) {
  return {double(tile % kTiles * kSize), double(tile / kTiles * kSize), kSize, kSize};
}

class Ours {
 public:
  explicit Ours(int textures) {
    const std::vector<Movers> all = MakeMovers(textures);
    for (int t = 0; t < textures; ++t) {
      Bitmap bitmap(kTiles * kSize, kTiles * kSize);
      for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x) bitmap.row(y)[x] = PixelOf(t, x, y);
      const Ref<Texture> whole = Make<Texture>(bitmap);
      std::vector<Ref<Texture>> tiles;
      for (int tile = 0; tile < kTiles * kTiles; ++tile)
        tiles.push_back(Make<Texture>(whole, TileArea(tile)));

      for (const Mover& m : all[size_t(t)]) {
        const Ref<Image> image = Make<Image>(tiles[size_t(m.tile)]);
        image->setColour(m.tint);
        image->setSmoothing("none");
        fBatch->addImage(*image);
        fStarts.push_back({m.x, m.y});
        fTree->addChild(image);
      }
    }
  }

  void Draw(const Painter::Content& content) {
    Painter::Current().paint({nullptr, kWidth, kHeight}, 0xFF000000, content);
  }

  [[gnu::noinline]] void DrawBatch(int frame) {
    const float shift = ShiftOf(frame);
    fBatch->arrange([&](size_t i, Patch& place) {
      place.x = fStarts[i].x + shift;
      place.y = fStarts[i].y + shift;
    });
    Painter::Current().draw(*fBatch);
  }

  [[gnu::noinline]] void DrawTree(int frame) {
    const float shift = ShiftOf(frame);
    for (size_t i = 0; i < fStarts.size(); ++i) {
      DisplayObject& image = *fTree->children()[i];
      image.setX(fStarts[i].x + shift);
      image.setY(fStarts[i].y + shift);
    }
    Painter::Current().draw(*fTree);
  }

 private:
  struct Start {
    float x, y;
  };
  std::vector<Start> fStarts;
  Ref<QuadBatch> fBatch = Make<QuadBatch>();
  Ref<Sprite> fTree = Make<Sprite>();
};

// Only what moves is written again, and each texture has an array of its own.
class Peer {
 public:
  explicit Peer(int textures) : fTextures(size_t(textures)) {
    fTarget.create(kWidth, kHeight);
    const std::vector<Movers> all = MakeMovers(textures);
    for (int t = 0; t < textures; ++t) {
      sf::Image image;
      image.create(kTiles * kSize, kTiles * kSize);
      for (unsigned y = 0; y < image.getSize().y; ++y)
        for (unsigned x = 0; x < image.getSize().x; ++x) {
          const uint32_t pixel = PixelOf(t, int(x), int(y));
          image.setPixel(x, y, sf::Color(pixel << 8 | pixel >> 24));
        }
      fTextures[size_t(t)].loadFromImage(image);

      Group& group = fGroups.emplace_back();
      for (const Mover& m : all[size_t(t)]) {
        const Rect area = TileArea(m.tile);
        const float u = float(area.x), v = float(area.y);
        const sf::Color tint(m.tint << 8 | 255);
        for (const sf::Vector2f& corner :
             {sf::Vector2f{u, v}, {u + kSize, v}, {u + kSize, v + kSize}, {u, v + kSize}})
          group.vertices.append({{0, 0}, tint, corner});
        group.starts.push_back({m.x, m.y});
        fStarts.push_back({m.x, m.y});
        fSprites.emplace_back(fTextures[size_t(t)], sf::IntRect(int(u), int(v), kSize, kSize));
        fSprites.back().setColor(tint);
      }
    }
  }

  [[gnu::noinline]] void DrawArrays(int frame) {
    const float shift = ShiftOf(frame);
    fTarget.clear();
    for (size_t t = 0; t < fGroups.size(); ++t) {
      Group& group = fGroups[t];
      sf::Vertex* quad = &group.vertices[0];
      for (const sf::Vector2f& start : group.starts) {
        const float x = start.x + shift, y = start.y + shift;
        quad[0].position = {x, y};
        quad[1].position = {x + kSize, y};
        quad[2].position = {x + kSize, y + kSize};
        quad[3].position = {x, y + kSize};
        quad += 4;
      }
      fTarget.draw(group.vertices, &fTextures[t]);
    }
  }

  [[gnu::noinline]] void DrawTree(int frame) {
    const float shift = ShiftOf(frame);
    fTarget.clear();
    for (size_t i = 0; i < fSprites.size(); ++i) {
      fSprites[i].setPosition(fStarts[i].x + shift, fStarts[i].y + shift);
      fTarget.draw(fSprites[i]);
    }
  }

  sf::Image Picture() {
    fTarget.display();
    return fTarget.getTexture().copyToImage();
  }

 private:
  struct Group {
    sf::VertexArray vertices{sf::Quads};
    std::vector<sf::Vector2f> starts;
  };
  sf::RenderTexture fTarget;
  std::vector<sf::Texture> fTextures;
  std::vector<Group> fGroups;
  std::vector<sf::Vector2f> fStarts;
  std::vector<sf::Sprite> fSprites;
};

// SFML keeps a graphics context of its own current on every thread that it works on.
class PeerThread {
 public:
  ~PeerThread() {
    Do(nullptr);
    fThread.join();
  }
  void Do(std::function<void()> work) {
    std::unique_lock lock(fMutex);
    fWork = std::move(work);
    fHasWork = true;
    fChanged.notify_all();
    fChanged.wait(lock, [this] { return !fHasWork; });
  }

 private:
  void Run() {
    std::unique_lock lock(fMutex);
    for (bool isOver = false; !isOver; fChanged.notify_all()) {
      fChanged.wait(lock, [this] { return fHasWork; });
      isOver = !fWork;
      if (fWork) fWork();
      fHasWork = false;
    }
  }
  std::mutex fMutex;
  std::condition_variable fChanged;
  std::function<void()> fWork;
  bool fHasWork = false;
  std::thread fThread{[this] { Run(); }};
};

struct Contest {
  const char* name;
  void (Ours::*ours)(int frame);
  const char* peerName;
  void (Peer::*peer)(int frame);
};
constexpr Contest kContests[] = {{"bare batch", &Ours::DrawBatch, "SFML VertexArray", &Peer::DrawArrays},
                                 {"display tree", &Ours::DrawTree, "SFML Sprite", &Peer::DrawTree}};

// Rounding may differ by a step or two in each of the layers that lie over each other.
static void CheckPictures(const Contest& contest, Ours& ours, Peer& peer, PeerThread& thread) {
  const Ref<Bitmap> picture =
      Painter::Current().picture(kWidth, kHeight, 0xFF000000, [&] { (ours.*contest.ours)(5); });
  sf::Image peerPicture;
  thread.Do([&] {
    (peer.*contest.peer)(5);
    peerPicture = peer.Picture();
  });
  int different = 0;
  for (int y = 0; y < kHeight; ++y)
    for (int x = 0; x < kWidth; ++x) {
      const uint32_t pixel = picture->pixel(x, y);
      const sf::Color c = peerPicture.getPixel(unsigned(x), unsigned(y));
      const int r = int(pixel >> 16 & 255) - c.r, g = int(pixel >> 8 & 255) - c.g, b = int(pixel & 255) - c.b;
      different += std::max({std::abs(r), std::abs(g), std::abs(b)}) > 4;
    }
  if (different > 0) throw std::runtime_error(std::to_string(different) + " pixels differ: " + contest.name);
}

static void Race(const Contest& contest, int textures, Ours& ours, Peer& peer, PeerThread& thread) {
  constexpr int kRounds = 40, kFrames = 10;
  double best = 1e30, peerBest = 1e30;
  for (int round = 0; round < kRounds; ++round) {
    for (int frame = 0; frame < kFrames; ++frame)
      best = std::min(best, bench::Milliseconds([&] { ours.Draw([&] { (ours.*contest.ours)(frame); }); }));
    thread.Do([&] {
      for (int frame = 0; frame < kFrames; ++frame)
        peerBest = std::min(peerBest, bench::Milliseconds([&] { (peer.*contest.peer)(frame); }));
    });
  }
  const std::string kind = textures == 1 ? "one texture" : std::to_string(textures) + " textures";
  bench::Print(std::string("sprites ") + contest.name + " with " + kind, 0.5, best, contest.peerName,
               peerBest);
}

int main(int, char** argv) {
  if (!getenv("DISPLAY")) execlp("xvfb-run", "xvfb-run", "-a", argv[0], nullptr);
  const bool isRace = getenv("GALLIUM_NOOP");
  Context context;
  Context::Use use(context);
  Host host({.width = kWidth, .height = kHeight, .isOffscreen = true});
  PeerThread thread;
  for (const int textures : {1, DrawCall::kMostTextures}) {
    Ours ours(textures);
    std::unique_ptr<Peer> peer;
    thread.Do([&] { peer = std::make_unique<Peer>(textures); });
    for (const Contest& contest : kContests)
      if (isRace)
        Race(contest, textures, ours, *peer, thread);
      else
        CheckPictures(contest, ours, *peer, thread);
    thread.Do([&] { peer = nullptr; });
  }
  if (isRace) return 0;
  setenv("GALLIUM_NOOP", "true", 1);
  execv(argv[0], argv);
}
