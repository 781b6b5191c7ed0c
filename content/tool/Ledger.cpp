#include "content/tool/Ledger.h"

#include <filesystem>
#include <fstream>

#include "content/tool/Files.h"
#include "platform/data/Encoding.h"

namespace content {

constexpr Literal kName = "/.made";

Ledger::Ledger(std::string folder, std::string_view hand)
    : fFolder(std::move(folder)), fHand(platform::Sha1(hand)) {
  std::ifstream in(fFolder + kName);
  std::string seal, path;
  while (in >> seal && std::getline(in >> std::ws, path)) fSeals[path] = seal;  // a later line replaces
}

std::string Ledger::Seal(const std::string& recipe) const { return platform::Sha1(fHand + recipe); }

bool Ledger::IsCurrent(const std::string& path, const std::string& recipe) const {
  std::lock_guard lock(fMutex);
  const auto found = fSeals.find(path);
  return found != fSeals.end() && found->second == Seal(recipe) && std::filesystem::exists(Path(path));
}

void Ledger::Keep(const std::string& path, const std::string& recipe, const std::function<Bytes()>& make) {
  if (IsCurrent(path, recipe)) return;
  WriteFile(Path(path), make());
  std::lock_guard lock(fMutex);
  fSeals[path] = Seal(recipe);
  std::ofstream(fFolder + kName, std::ios::app) << fSeals[path] << " " << path << "\n";
}

void Ledger::Sweep(const std::string& below,
                   const std::function<std::optional<std::string>(const std::string&)>& recipe) {
  std::string lines;
  for (auto at = fSeals.begin(); at != fSeals.end();) {
    const auto& [path, seal] = *at;
    if (path.starts_with(below)) {
      const std::optional<std::string> now = recipe(path);
      if (!now || Seal(*now) != seal) {
        std::filesystem::remove(Path(path));
        at = fSeals.erase(at);
        continue;
      }
    }
    lines += seal + " " + path + "\n";
    ++at;
  }
  if (!lines.empty()) WriteFile(fFolder + kName, Bytes(lines));
}

}  // namespace content
