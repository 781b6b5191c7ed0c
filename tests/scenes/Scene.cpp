#include "tests/scenes/Scene.h"

#include "platform/display/Display.h"
#include "platform/native/NativeStage.h"

#define SCENE_ROW(name) SCENE(name);
#include "scenes.inc"
#undef SCENE_ROW

const std::vector<Scene>& Scene::All() {
  static const std::vector<Scene> all = {
#define SCENE_ROW(name) {#name, Scene_##name},
#include "scenes.inc"
#undef SCENE_ROW
  };
  return all;
}

const Scene* Scene::Find(const std::string& name) {
  for (const Scene& scene : All())
    if (scene.name == name) return &scene;
  return nullptr;
}

void Scene::start() const {
  using namespace platform;
  const auto window = [] {
    return Rect{0, 0, NativeStage::Current()->width(), NativeStage::Current()->height()};
  };
  Display::Current().start(window(), [build = build, window] {
    const Ref<Sprite> root = Make<Sprite>();
    root->Keep(NativeStage::Current()->onResize.add([window] {
      Display::Current().setViewPort(window());
      Display::Current().stage()->resize(window().width, window().height);
    }));
    build(*root);
    return root;
  });
}
