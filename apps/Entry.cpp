#include "apps/Entry.h"

#include <stdexcept>

#include "platform/data/Files.h"
#include "platform/text/Typeface.h"
#include "tests/scenes/Scene.h"

using namespace platform;

static void AddFonts() {
  for (const bool isBold : {false, true})
    if (const auto file = Files::Current().embedded(isBold ? "fonts/body-bold.ttf" : "fonts/body.ttf"))
      Fonts::Current().add("Body", *file, isBold);
}

std::vector<Entry> Entry::All() {
  std::vector<Entry> all;
  for (const Scene& scene : Scene::All())
    all.push_back({"scene:" + scene.name, [&scene] {
                     AddFonts();
                     scene.start();
                   }});
  return all;
}

Entry Entry::Find(const std::string& name) {
  for (const Entry& entry : All())
    if (entry.name == name) return entry;
  throw std::invalid_argument("There is no entry \"" + name + "\"");
}
