// An overview for people: pictures side by side, each with its name.
#pragma once

#include "content/draw/Picture.h"

namespace content {

class Sheet {
 public:
  void Add(const Picture& picture, const std::string& name) { fItems.push_back({picture, name}); }
  void BeginRow() { fItems.push_back({}); }
  Picture Drawn() const;

 private:
  struct Item {
    Picture picture;
    std::string name;
  };
  std::vector<Item> fItems;
};

}  // namespace content
