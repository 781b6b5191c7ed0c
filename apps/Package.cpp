#include "apps/Package.h"

#include <SDL.h>

#include "platform/data/Files.h"

// The package stands beside the folder of the programs.
void OpenPackage(const std::string& storage) {
  char* base = SDL_GetBasePath();
  const std::string folder = base ? base : "./";
  SDL_free(base);
  platform::Files::Current().open(folder + "../package", storage);
}
