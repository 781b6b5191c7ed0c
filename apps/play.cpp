// play [--server URL] [ENTRY]
// Opens an entry in a window; without a display it draws it off-screen and saves the picture.
#include <iostream>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "platform/data/Files.h"
#include "platform/data/Picture.h"
#include "platform/display/Display.h"
#include "platform/sdl/Host.h"

using namespace platform;

static void SavePicture(const Entry& entry) {
  Host host({.isInPage = !entry.isOnDevice, .isOffscreen = true});
  entry.start();
  Runtime::Current().advance(1000);
  const Ref<Bitmap> picture = Display::Current().picture();
  Folder folder(".");
  if (!picture || !folder.write("picture.png", EncodePng(*picture)))
    throw std::runtime_error("Nothing was drawn");
  std::cout << "There is no display here, so the picture is in " << folder.path("picture.png") << "\n";
}

int main(int count, char** words) try {
  Context context;
  Context::Use use(context);
  OpenPackage();
  std::string name = "scene:meadow";
  for (int i = 1; i < count; ++i)
    if (words[i] == std::string("--server") && i + 1 < count)
      UseServer(words[++i]);
    else
      name = words[i];
  const Entry entry = Entry::Find(name);
  if (!Host::hasScreen()) {
    SavePicture(entry);
    return 0;
  }
  Host host({.title = entry.name, .isInPage = !entry.isOnDevice});
  entry.start();
  host.run();
  return 0;
} catch (const std::exception& e) {
  std::cerr << e.what() << "\n";
  return 1;
}
