#include "content/tool/Ledger.h"

#include <filesystem>
#include <fstream>

#include "content/tool/DrawingCode.h"
#include "content/tool/Files.h"
#include "platform/data/Encoding.h"

namespace content {

constexpr Literal kName = "/.made";

Ledger::Ledger(std::string folder, const Tables& tables) : fFolder(std::move(folder)), fTables(tables) {
  std::ifstream in(fFolder + kName);
  for (std::string line; std::getline(in, line);) {
    std::vector<std::string> words = Split(line, '\t');
    if (words.size() < 2) continue;
    fEntries[words[1]] = {words[0], {words.begin() + 2, words.end()}};  // a later line replaces
  }
}

std::string Ledger::Seal(const std::string& recipe, const std::vector<std::string>& questions) const {
  std::string all = kDrawingCode + recipe;
  for (const std::string& question : questions) all += "\n" + fTables.Answer(question);
  return platform::Sha1(all);
}

std::string Ledger::Line(const std::string& path, const Entry& entry) {
  std::string line = entry.seal + "\t" + path;
  for (const std::string& question : entry.questions) line += "\t" + question;
  return line + "\n";
}

bool Ledger::IsCurrent(const std::string& path, const std::string& recipe) const {
  std::lock_guard lock(fMutex);
  const auto found = fEntries.find(path);
  return found != fEntries.end() && found->second.seal == Seal(recipe, found->second.questions) &&
         std::filesystem::exists(Path(path));
}

void Ledger::Forget(const std::string& path) {
  std::lock_guard lock(fMutex);
  fEntries.erase(path);
}

void Ledger::Keep(const std::string& path, const std::string& recipe, const std::function<Bytes()>& make) {
  if (IsCurrent(path, recipe)) return;
  const Reading reading;
  WriteFile(Path(path), make());
  const std::vector<std::string> questions(reading.Questions().begin(), reading.Questions().end());
  std::lock_guard lock(fMutex);
  fEntries[path] = {Seal(recipe, questions), questions};
  std::ofstream(fFolder + kName, std::ios::app) << Line(path, fEntries[path]);
}

void Ledger::Sweep(const std::string& below,
                   const std::function<std::optional<std::string>(const std::string&)>& recipe) {
  std::erase_if(fEntries, [&](const auto& item) {
    const auto& [path, entry] = item;
    if (!path.starts_with(below)) return false;
    const std::optional<std::string> now = recipe(path);
    return !now || Seal(*now, entry.questions) != entry.seal;
  });
  std::vector<std::filesystem::path> unknown;
  if (std::filesystem::exists(Path(below)))
    for (const auto& file : std::filesystem::recursive_directory_iterator(Path(below)))
      if (file.is_regular_file() && !fEntries.contains(file.path().lexically_relative(fFolder).string()))
        unknown.push_back(file.path());
  for (const auto& file : unknown) std::filesystem::remove(file);
  std::string lines;
  for (const auto& [path, entry] : fEntries) lines += Line(path, entry);
  WriteFile(fFolder + kName, Bytes(lines));
}

}  // namespace content
