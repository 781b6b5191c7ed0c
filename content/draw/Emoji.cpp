#include "content/draw/Emoji.h"

#include <webp/decode.h>

#include <filesystem>

#include "content/tool/Files.h"

namespace content {

namespace {

uint32_t Premultiplied(const uint8_t* bgra) {
  const uint32_t alpha = bgra[3];
  auto channel = [&](int i) { return (bgra[i] * alpha + 127) / 255; };
  return alpha << 24 | channel(2) << 16 | channel(1) << 8 | channel(0);
}

Picture Decode(const Bytes& bytes, const std::string& name) {
  int width = 0, height = 0;
  uint8_t* pixels = WebPDecodeBGRA(bytes.data(), bytes.size(), &width, &height);
  if (!pixels) throw std::runtime_error("no WebP picture: " + name);
  Picture picture(width, height);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) picture.Row(y)[x] = Premultiplied(pixels + 4 * (y * width + x));
  WebPFree(pixels);
  picture.Changed();
  return picture;
}

}  // namespace

bool Emoji::Has(const std::string& code) const {
  return std::filesystem::exists(fFolder + "/" + code + ".webp");
}

Picture Emoji::Get(const std::string& code) {
  std::lock_guard lock(fMutex);
  Picture& picture = fLoaded[code];
  if (!picture) {
    if (!Has(code)) throw std::invalid_argument("there is no picture '" + code + "'");
    const std::string file = fFolder + "/" + code + ".webp";
    picture = Cut(Decode(ReadFile(file), file));
  }
  return picture.Copy();  // cairo keeps notes in a surface, even in one that is only read
}

}  // namespace content
