// Several pictures and texts in one file: an atlas with its description, or the frames of a clip. Written by
// the content tool, fetched by the game.
//
//   "PAK1", then for each entry: kind (1 byte), length of the name (1), name, size (4, big-endian), content
#pragma once

#include "platform/data/Result.h"

namespace platform {

struct Package {
  static constexpr Literal ENDING = "pak";  // of addresses and file names
  static constexpr int TEXT = 1, BYTES = 2, PICTURE = 3;
  static constexpr int FRAME = 4;  // a picture without name; frames count in order

  struct Entry {
    int kind;
    std::string name;
    Bytes content;  // pictures are whole PNG or JPEG files
  };
  std::vector<Entry> entries;

  Bytes write() const;  // throws when a name has more than 255 bytes
  static bool IsOne(const Bytes& bytes);
  static Result<Package> Read(const Bytes& bytes);
};

}  // namespace platform
