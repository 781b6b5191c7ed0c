// Small worlds that tests, the pilot, benchmarks and the browser share. A scene is one file here:
//
//   SCENE(buttons) { root.addChild(…); }        // in buttons.cpp; opens as scene:buttons
//
// Each opens by itself, draws within half a second and logs no error.
#pragma once

#include <string>
#include <vector>

#include "platform/display/Container.h"

#define SCENE(name) void Scene_##name([[maybe_unused]] platform::Sprite& root)

struct Scene {
  std::string name;
  void (*build)(platform::Sprite& root);

  static const std::vector<Scene>& All();
  static const Scene* Find(const std::string& name);
  void start() const;  // the display, with the scene as its root
};
