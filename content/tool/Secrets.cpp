#include "content/tool/Secrets.h"

#include <filesystem>
#include <fstream>
#include <random>

#include "platform/data/Encoding.h"

namespace content {

Secrets::Secrets(std::string file) : fFile(std::move(file)) {
  std::ifstream in(fFile);
  for (std::string name, value; in >> name >> value;) fKnown[name] = value;
}

std::string Secrets::Make(const std::string& kind, int length) {
  std::random_device random;
  if (kind == "base64") {
    Bytes bytes;
    for (int i = 0; i < length; i++) bytes.push_back(uint8_t(random()));
    return platform::Base64(bytes);
  }
  if (kind != "digits" && kind != "hex")
    throw std::invalid_argument("'" + kind + "' is no kind of made-up text");
  std::string text(size_t(length), '0');
  for (char& sign : text) sign = "123456789abcdef0"[random() % (kind == "hex" ? 16 : 9)];
  return text;
}

std::string Secrets::Fill(const std::string& name, std::string text) {
  for (size_t from; (from = text.find('{')) != std::string::npos;) {
    const size_t to = text.find('}', from);
    const std::string wish = text.substr(from + 1, to - from - 1), kind = wish.substr(0, wish.find(' '));
    std::string& value = fKnown[name + ":" + kind];
    if (value.empty()) {
      value = Make(kind, LeadingInt(wish.substr(kind.size() + 1)));
      std::filesystem::create_directories(std::filesystem::path(fFile).parent_path());
      std::ofstream(fFile, std::ios::app) << name << ":" << kind << " " << value << "\n";
      std::filesystem::permissions(fFile, std::filesystem::perms(0600));
    }
    text.replace(from, to - from + 1, value);
  }
  return text;
}

}  // namespace content
