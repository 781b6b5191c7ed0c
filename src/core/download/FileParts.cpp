#include "core/download/FileParts.h"

#include <algorithm>

namespace core {

std::vector<FileParts::Range> FileParts::Plan(int64_t size) {
  constexpr int64_t kSmallest = 1024, kLarge = 100 << 20;
  int64_t count = size > kLarge ? 200 : 100;
  const auto length = [&] { return (size + count - 1) / count; };
  while (count > 1 && length() < kSmallest) --count;
  std::vector<Range> plan;
  for (int64_t from = 0; from < size; from += length())
    plan.push_back({from, std::min(from + length(), size) - 1});
  return plan;
}

std::string FileParts::PathOf(const Range& range) const {
  return fFile + ".parts/f_" + std::to_string(range.to) + ".chunk";
}

std::vector<FileParts::Range> FileParts::Open(int64_t size) {
  const std::string folder = fFile + ".parts", label = folder + "/source.txt";
  const Bytes source(fUrl + "\n" + std::to_string(size) + "\n");
  if (const auto former = Storage().read(label); !former || *former != source) {
    Storage().remove(folder);
    Storage().write(label, source);
  }
  fPlan = Plan(size);
  fLoaded = 0;
  std::vector<Range> missing;
  for (const Range& range : fPlan)
    if (Storage().exists(PathOf(range)))
      fLoaded += range.Length();
    else
      missing.push_back(range);
  return missing;
}

bool FileParts::Keep(const Range& range, const Bytes& bytes) {
  if (!Storage().write(PathOf(range), bytes)) return false;
  fLoaded += range.Length();
  return true;
}

bool FileParts::HasAll() const {
  return std::all_of(fPlan.begin(), fPlan.end(),
                     [this](const Range& range) { return Storage().exists(PathOf(range)); });
}

bool FileParts::Join() {
  Bytes whole;
  for (const Range& range : fPlan) {
    const auto part = Storage().read(PathOf(range));
    if (part && int64_t(part->size()) == range.Length()) {
      whole.Append(*part);
      continue;
    }
    Storage().remove(PathOf(range));  // so that it is asked for again
    return false;
  }
  if (!Storage().write(fFile, whole)) return false;
  Storage().remove(fFile + ".parts");
  return true;
}

}  // namespace core
