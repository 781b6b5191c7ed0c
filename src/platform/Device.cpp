#include "platform/Device.h"

#include <random>

#include "platform/data/LocalStore.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#else
#include <spawn.h>
#include <unistd.h>

#include <fstream>
#include <iterator>
#endif

namespace platform {

std::string Device::description() const {
  return system + (isInPage ? " page " : " program ") + std::to_string(fullScreenWidth) + "x" +
         std::to_string(fullScreenHeight) + " " + std::to_string(dpi) + "dpi";
}

std::optional<std::string> Device::id() const {
  LocalStore store("device");
  const Var known = store.get("id");
  if (!IsNull(known)) return ToText(known);
  std::random_device random;
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[random() % 16];
  return store.set("id", id) ? std::optional(id) : std::nullopt;
}

#ifdef __EMSCRIPTEN__
bool Device::RunAgain() {
  emscripten_run_script("location.reload()");
  return true;
}
#else
bool Device::RunAgain() {
  std::ifstream file("/proc/self/cmdline", std::ios::binary);
  std::string line(std::istreambuf_iterator<char>(file), {});
  std::vector<char*> arguments;
  for (size_t at = 0; at < line.size(); at = line.find('\0', at) + 1) arguments.push_back(&line[at]);
  arguments.push_back(nullptr);
  pid_t started;
  return posix_spawn(&started, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ) == 0;
}
#endif

}  // namespace platform
