#include "content/tool/Files.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace content {

Bytes ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("cannot read " + path);
  return Bytes(std::istreambuf_iterator<char>(file), {});
}

void WriteFile(const std::string& path, const Bytes& bytes) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  const std::string part = path + "." + std::to_string(getpid()) + ".part";  // others may write it, too
  std::ofstream file(part, std::ios::binary);
  file.write(bytes.Text().data(), std::streamsize(bytes.size()));
  file.close();
  if (!file) throw std::runtime_error("cannot write " + path);
  std::filesystem::rename(part, path);
}

}  // namespace content
