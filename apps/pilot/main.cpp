// pilot ENTRY [--size WxH] [--device] [--server URL] [--store DIR] [--language LOCALE] [--seed N]
// Reads commands from standard input and answers each on standard output; see Pilot.h.
#include <cstdio>
#include <cstring>
#include <iostream>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "apps/Page.h"
#include "apps/pilot/Pilot.h"
#include "platform/sdl/Host.h"

using namespace platform;

struct Options {
  std::string entry, server, store, language;
  Host::Options host{.title = "pilot", .isOffscreen = true};
  uint32_t seed = 1;
};

static Options Read(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const auto value = [&]() -> std::string {
      if (++i == count) throw std::invalid_argument("Missing value of " + word);
      return words[i];
    };
    if (word == "--device") {
      options.host.isInPage = false;
    } else if (word == "--size") {
      const std::string size = value();
      if (std::sscanf(size.c_str(), "%dx%d", &options.host.width, &options.host.height) != 2)
        throw std::invalid_argument("No size: " + size);
    } else if (word == "--server") {
      options.server = value();
    } else if (word == "--language") {
      options.language = value();
    } else if (word == "--store") {
      options.store = value();
    } else if (word == "--seed") {
      options.seed = uint32_t(WholeNumber(value()));
    } else if (word.starts_with("--") || !options.entry.empty()) {
      throw std::invalid_argument("Unknown: " + word);
    } else {
      options.entry = word;
    }
  }
  if (options.entry.empty())
    throw std::invalid_argument(
        "pilot ENTRY [--size WxH] [--device] [--server URL] "
        "[--store DIR] [--language LOCALE] [--seed N] | pilot --list");
  return options;
}

static void Play(const Options& options) {
  Context context;
  Context::Use use(context);
  Runtime::Current().seed(options.seed);
  OpenPackage(options.store);
  if (!options.server.empty()) UseServer(options.server);
  if (!options.language.empty()) UseLanguage(options.language);
  const Entry entry = Entry::Find(options.entry);
  Host::Options machine = options.host;
  machine.isInPage &= !entry.isOnDevice;
  if (machine.isInPage) WebPage::Current().open(Make<Page>());
  Host host(machine);
  entry.start();
  Runtime::Current().advance(100);

  Pilot pilot;
  for (std::string line; !pilot.hasQuit() && std::getline(std::cin, line);)
    if (!Trimmed(line).empty()) std::cout << pilot.answer(line) << std::endl;
}

int main(int count, char** words) try {
  if (count == 2 && !std::strcmp(words[1], "--list")) {
    for (const Entry& entry : Entry::All()) std::cout << entry.name << "\n";
    return 0;
  }
  Play(Read(count, words));
  return 0;
} catch (const std::exception& e) {
  std::cerr << e.what() << "\n";
  return 1;
}
