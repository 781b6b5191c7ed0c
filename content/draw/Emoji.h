// The source pictures: emoji of 256 x 256 pixels, named by their code points, such as "1f415".
#pragma once

#include <map>
#include <mutex>

#include "content/draw/Picture.h"

namespace content {

class Emoji {
 public:
  explicit Emoji(std::string folder) : fFolder(std::move(folder)) {}

  bool Has(const std::string& code) const;
  // Cut to what is visible. May be asked from several threads.
  Picture Get(const std::string& code);

 private:
  std::string fFolder;
  std::mutex fMutex;
  std::map<std::string, Picture> fLoaded;
};

}  // namespace content
