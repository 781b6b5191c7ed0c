/*
 * Resolves names below a root directory and reads, replaces or removes what they stand for. path()
 * is the gate: a name it refuses becomes an empty path, which reading and changing turn into a
 * failure. What changes the disk goes through Change(), which resolves the name, runs one step,
 * logs its error and starts the browser's saving. The steps hand back an error_code, so the reason
 * reaches the log. write() waits for the disk at each file, while writeSoon() leaves that to a
 * later settle().
 */
#include "platform/data/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace platform {

namespace fs = std::filesystem;

// The browser keeps changes only when told to. One saving runs at a time; a change meanwhile asks for
// another.
#ifdef __EMSCRIPTEN__
// clang-format off
EM_JS(void, SaveToBrowser, (), {
  const save = () => {
    Module.saving = 1;
    FS.syncfs(false, (error) => {
      if (error) console.warn("Failed to save files, error=" + error);
      const again = Module.saving == 2;
      Module.saving = 0;
      if (again) save();
    });
  };
  if (Module.saving) Module.saving = 2; else save();
});
// clang-format on
#else
static void SaveToBrowser() {}
#endif

static std::error_code LastError() { return {errno, std::generic_category()}; }

std::string Folder::path(std::string_view name) const {
  // A NUL would end the name early for the system's calls, which would then open another file than
  // the one checked here.
  if (fRoot.empty() || name.starts_with('/') || name.find('\0') != name.npos) return "";
  // Compares whole parts: "a..b" passes, while "a/../b" is refused although it would stay inside.
  for (const fs::path& part : fs::path(name))
    if (part == "..") return "";
  return fRoot + "/" + std::string(name);
}

bool Folder::exists(std::string_view name) const {
  std::error_code error;
  const std::string full = path(name);
  return !full.empty() && fs::exists(full, error);
}

Result<Bytes> Folder::read(std::string_view name) const {
  const std::string full = path(name);
  std::error_code error;
  // Fails for the empty path of a refused name as well, so that needs no check of its own.
  const uintmax_t size = fs::file_size(full, error);
  if (error) return Failure{error.message()};
  Bytes bytes(size);
  std::ifstream file(full, std::ios::binary);
  if (!file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(size)))
    return Failure{LastError().message()};
  return bytes;
}

std::string Folder::urlOf(std::string_view name) const {
  std::error_code error;
  std::string url = "file://";
  for (const char c : fs::absolute(path(name), error).string()) {
    char code[4];
    // Without the cast a negative char would widen to eight hex digits; code has room for two.
    std::snprintf(code, sizeof code, "%%%02X", uint8_t(c));
    // A space becomes %20 and "#" becomes %23. Bytes beyond ASCII fail one of the two bounds,
    // whether char is signed or not.
    const bool isKept = c > ' ' && c < 0x7F && !std::strchr("%#?", c);
    url += isKept ? std::string(1, c) : code;
  }
  return url;
}

template <class F>
bool Folder::Change(std::string_view doing, std::string_view name, F step) {
  const std::string full = path(name);
  // Stays in place when path() refused the name, so no step runs on an empty path.
  std::error_code error = std::make_error_code(std::errc::permission_denied);
  if (!full.empty()) error = step(full);
  if (error)
    Log::Err("Failed to " + std::string(doing) + " " + std::string(name) + ", error=" + error.message());
  SaveToBrowser();
  return !error;
}

static std::error_code MakeDirs(const fs::path& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return error;
}

// What was written so far on the same disk.
static std::error_code SettleAll(const std::string& path) {
#ifdef __EMSCRIPTEN__
  (void)path;  // the browser has no more to say
  return {};
#else
  const int folder = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (folder < 0) return LastError();
  // The error is taken before close(), which may set errno anew.
  const std::error_code error = syncfs(folder) == 0 ? std::error_code() : LastError();
  close(folder);
  return error;
#endif
}

// The machine may crash a moment later: names reach the disk before what they stand for, unless told so.
static std::error_code Settle(const std::string& path) {
  // Read access is enough for fsync(), and it lets a directory be opened as well.
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return LastError();
  const std::error_code error = fsync(file) == 0 ? std::error_code() : LastError();
  close(file);
  return error;
}

static std::error_code Replace(const std::string& path, const Bytes& bytes, bool settles) {
  if (const std::error_code error = MakeDirs(fs::path(path).parent_path())) return error;
  // Lies in the same directory, thus on the same disk, so that the rename swaps it in at once: a
  // reader finds the old content or the new, not a part.
  const std::string unfinished = path + ".new";
  std::ofstream file(unfinished, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  // Closing flushes the buffer, so a full disk may show only here. The stream is tested after it
  // for that reason.
  file.close();
  std::error_code error = file ? std::error_code() : LastError(), ignored;
  if (!error && settles) error = Settle(unfinished);
  if (!error) fs::rename(unfinished, path, error);
  if (error) fs::remove(unfinished, ignored);
  // The new name is an entry of the directory, so the directory is synced too, after the rename.
  return error || !settles ? error : Settle(fs::path(path).parent_path());
}

bool Folder::write(std::string_view name, const Bytes& bytes) {
  return Change("write", name, [&](const std::string& full) { return Replace(full, bytes, true); });
}

bool Folder::writeSoon(std::string_view name, const Bytes& bytes) {
  return Change("write", name, [&](const std::string& full) { return Replace(full, bytes, false); });
}

bool Folder::settle() { return Change("settle", "", SettleAll); }

bool Folder::remove(std::string_view name) {
  return Change("remove", name, [](const std::string& full) {
    std::error_code error;
    fs::remove_all(full, error);
    return error;
  });
}

void Files::open(const std::string& package, const std::string& storage) {
  fPackage = Folder(package);
  fStorage = Folder(storage);
}

Result<Bytes> Files::embedded(std::string_view name) const {
  return fPackage.read("embedded/" + std::string(name));
}

}  // namespace platform
