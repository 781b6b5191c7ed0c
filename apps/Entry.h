// What a program can start, by name: the game's editions in a page or on a device, "scene:meadow", and
// "motorvale:screens", a scene in the other edition.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct Entry {
  std::string name;
  std::function<void()> start;  // in the current context, with a host
  bool isOnDevice = false;      // what the host must be

  static std::vector<Entry> All();
  static Entry Find(const std::string& name);  // throws for an unknown one
};
