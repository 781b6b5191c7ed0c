// The world of a rich player, all of it in view while the pets walk, and one with ten times as many things:
// the milliseconds of a frame against as many sprites under Godot's YSort. Neither side rasterises.
#include <unistd.h>

#include "assets/AssetManager.h"
#include "bench/Compare.h"
#include "iso/IsoDisplay.h"
#include "iso/IsoEngine.h"
#include "platform/Runtime.h"
#include "platform/data/Package.h"
#include "platform/data/Picture.h"
#include "platform/display/Display.h"
#include "platform/sdl/Host.h"

using namespace iso;
using platform::Display, platform::Package;

constexpr int kStill = 1000, kPets = 300, kTextures = 16, kFrames = 300;

// The quickest frame.
static double MeasureOurs(int times) {
  Context context;
  Context::Use use(context);
  platform::Host host({.width = 800, .height = 600, .isOffscreen = true});
  const Ref<IsoEngine> engine = Make<IsoEngine>();
  Display::Current().start({0, 0, 800, 600}, [engine] { return engine; });
  platform::Runtime::Current().advance(20);
  const Ref<GridDisplay> layer = Make<GridDisplay>(60, 60, 32, 32);
  engine->AddLayer(layer);

  for (int i = 0; i < kTextures; ++i) {
    const platform::Bitmap picture(64, 64, 0x80008080 | uint32_t(i) << 16);
    const Package file{{{Package::FRAME, "", platform::EncodePng(picture)}}};
    assets::AssetManager::RegisterLocalContainerAtlas("thing-" + std::to_string(i), file.write());
  }
  std::vector<Ref<IsoDisplay>> pets;
  for (int i = 0; i < times * (kStill + kPets); ++i) {
    const Ref<IsoDisplay> thing = Make<IsoDisplay>("thing-" + std::to_string(i % kTextures));
    layer->addChild(thing);
    thing->SetScreenPt({double(i * 37 % 736), double(i * 91 % 536)});
    if (i < times * kPets) pets.push_back(thing);
  }
  platform::Runtime::Current().advance(1000);

  double best = 1e30;
  for (int frame = 1; frame < kFrames; ++frame)
    best = std::min(best, bench::Milliseconds([&] {
                      const double step = frame / 60 % 2 == 0 ? 1 : -1;
                      for (const Ref<IsoDisplay>& pet : pets) {
                        const Point3 at = pet->Pt();
                        pet->SetPt({at.x + step, at.y});
                      }
                      if (!Display::Current().draw()) throw std::logic_error("Nothing was drawn");
                    }));
  return best;
}

static double MeasurePeer(int times) {
  const std::string command = "godot3 --path bench/world --audio-driver Dummy -s world.gd " +
                              std::to_string(times * (kStill + kPets)) + " " + std::to_string(times * kPets) +
                              " 2>/dev/null";
  FILE* const output = popen(command.c_str(), "r");
  double best = 0;
  for (char line[200]; fgets(line, sizeof line, output);) sscanf(line, "frame %lf", &best);
  pclose(output);
  if (!(best > 0)) throw std::runtime_error("Godot has told no time");
  return best;
}

int main(int, char** argv) {
  if (!getenv("DISPLAY")) execlp("xvfb-run", "xvfb-run", "-a", argv[0], nullptr);
  setenv("GALLIUM_NOOP", "true", 1);
  for (const auto& [name, times, goal] : {std::tuple{"world, 300 of 1,300 things walk", 1, 0.5},
                                          std::tuple{"world, ten times as many", 10, 0.25}}) {
    const double peer = MeasurePeer(times);
    bench::Print(name, goal, MeasureOurs(times), "Godot 3", peer);
  }
}
