// A content server with the pictures of a test, on driven time.
#pragma once

#include <fstream>

#include "assets/AssetManager.h"
#include "assets/DynamicClip.h"
#include "tests/assets/Pictures.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TemporaryFolder.h"

namespace assets {

struct PictureServer : testing::Test {
  PictureServer() { platform::Runtime::Current().addSource(server); }

  std::string Url(const std::string& name) const { return server->Url("/cdn/hm/" + name); }
  std::string Serve(const std::string& name, const Bytes& file) {
    std::filesystem::create_directories(folder.path + "/hm/cdn");
    std::ofstream(folder.path + "/hm/cdn/" + name) << file.Text();
    return Url(name);
  }
  std::string Serve(const std::string& name, const Ref<Bitmap>& picture) {
    return Serve(name, platform::EncodePng(*picture));
  }
  // What becomes of the files that fit: "'hang': true", "'status': 500"; "" = they are served.
  void Trouble(const std::string& files, const std::string& what = "") {
    server->Do("{'do': 'file', 'path': '" + files + "'" + (what.empty() ? "" : ", ") + what + "}");
  }
  void Wait(int64_t ms) { platform::Runtime::Current().advance(ms); }
  int CountErrors() const { return int(Log::GetEntries({4, 5}).size()); }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder.path});
};

}  // namespace assets
