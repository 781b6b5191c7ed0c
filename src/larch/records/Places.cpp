#include "larch/records/Places.h"

#include "larch/records/GameSettings.h"
#include "platform/data/Files.h"

namespace larch {

namespace {
struct Shared {
  Ref<Places> places = [] {
    const auto file = platform::Files::Current().embedded(Settings().Code + "/places.bin");
    if (!file) throw std::runtime_error("There are no places for pets: " + file.error);
    return Make<Places>(*file);
  }();
};
}  // namespace

const Places& Places::Shared() { return *Context::Of<larch::Shared>().places; }

}  // namespace larch
