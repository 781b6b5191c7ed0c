#include "core/UrlConverter.h"

#include "platform/data/Files.h"

namespace core {

static bool StartsWithAnyCase(std::string_view text, std::string_view start) {
  const auto lower = [](char c) { return std::tolower(uint8_t(c)); };
  return text.size() >= start.size() && std::equal(start.begin(), start.end(), text.begin(),
                                                   [&](char a, char b) { return lower(a) == lower(b); });
}

std::string MobileUrlConverter::ConvertUrl(const std::string& url) const {
  if (fRoot.empty() || url.size() == fRoot.size() || !StartsWithAnyCase(url, fRoot)) return url;
  const std::string path = url.substr(fRoot.size());
  platform::Files& files = platform::Files::Current();
  if (files.storage().exists(FOLDER + path)) return files.storage().urlOf(FOLDER + path);
  if (files.package().exists(path)) return files.package().urlOf(path);
  return url;
}

}  // namespace core
