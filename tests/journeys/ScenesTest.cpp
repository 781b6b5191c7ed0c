// Every scene opens by itself, shows a picture at once and logs no error, in a page and on a device.
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <set>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "platform/display/Display.h"
#include "platform/native/NativeStage.h"
#include "platform/sdl/Host.h"
#include "tests/journeys/Remains.h"
#include "tests/scenes/Scene.h"
#include "ui/ValidationQueue.h"
#include "ui/button/Button.h"

using namespace platform;

#ifdef __SANITIZE_ADDRESS__
constexpr int kSlowness = 6;
#else
constexpr int kSlowness = 1;
#endif

// What this thread has computed: however many share the machine, a scene takes the same. What the system does
// for it isn't counted, since memory and files are slow to come by while others want them, too.
static double Milliseconds() {
  rusage used;
  getrusage(RUSAGE_THREAD, &used);
  return double(used.ru_utime.tv_sec) * 1000 + double(used.ru_utime.tv_usec) / 1000;
}

template <class T, class F>
static void ForEach(DisplayObject& object, const F& act) {
  if (T* fitting = dynamic_cast<T*>(&object)) act(*fitting);
  if (const Container* container = dynamic_cast<const Container*>(&object))
    for (const Ref<DisplayObject>& child : std::vector(container->children())) ForEach<T>(*child, act);
}

class Scenes : public testing::TestWithParam<std::tuple<std::string, bool>> {};

TEST_P(Scenes, OpenByThemselves) {
  const auto& [name, isInPage] = GetParam();
  OpenPackage();
  Host host({.isInPage = isInPage, .isOffscreen = true});
  const double begin = Milliseconds();
  Entry::Find("scene:" + name).start();
  Runtime::Current().advance(3000);  // until what moves at first stands still
  EXPECT_TRUE(Display::Current().lastFrame().drawn.quads > 0);
  EXPECT_LT(Milliseconds() - begin, 500 * kSlowness);
  Runtime::Current().advance(1000);
  for (const LogEntry& entry : Log::Entries()) EXPECT_LT(entry.Severity, 4) << entry.Message;

  const Ref<Bitmap> picture = Display::Current().picture();
  const std::set<uint32_t> colours(picture->pixels().begin(), picture->pixels().end());
  EXPECT_GT(colours.size(), 2u);

  ForEach<ui::Button>(*Display::Current().stage(), [](ui::Button& button) {  // in any language
    ForEach<ui::ITextRenderer>(button, [&](ui::ITextRenderer& text) {
      const Rect place = text.getBounds(&button);
      EXPECT_TRUE(place.x >= 0 && place.x + place.width <= button.width()) << "runs out: " << text.Text();
    });
  });
}

// What is right only after a second drawing is wrong in the first.
TEST_P(Scenes, LookTheSameWhenRedrawnCompletely) {
  const auto& [name, isInPage] = GetParam();
  OpenPackage();
  Host host({.isInPage = isInPage, .isOffscreen = true});
  Entry::Find("scene:" + name).start();
  Runtime::Current().advance(1000);
  const Ref<Bitmap> before = Display::Current().picture();
  ForEach<ui::UIControl>(*Display::Current().stage(), [](ui::UIControl& control) { control.Invalidate(); });
  ui::ValidationQueue::Current()->advanceTime(0);
  const Ref<Bitmap> after = Display::Current().picture();
  int different = 0;
  for (size_t i = 0; i < before->pixels().size(); ++i) different += before->pixels()[i] != after->pixels()[i];
  EXPECT_EQ(0, different) << "pixels";
}

static void OpenAndClose(const Scene& scene) {
  const Ref<Sprite> root = Make<Sprite>();
  Display::Current().stage()->addChild(root);
  scene.build(*root);
  Runtime::Current().advance(100);
  root->removeFromParent(true);
  NativeStage::Current()->removeChildren(true);
  Runtime::Current().advance(100);
}

TEST_P(Scenes, LeaveNothingBehind) {
  const auto& [name, isInPage] = GetParam();
  OpenPackage();
  Host host({.isInPage = isInPage, .isOffscreen = true});
  Entry::Find("scene:" + name).start();
  Runtime::Current().advance(3000);  // until what moves at first stands still
  const Scene& scene = *Scene::Find(name);
  ExpectNothingRemains([&] { OpenAndClose(scene); });
}

static std::vector<std::string> Names() {
  std::vector<std::string> names;
  for (const Scene& scene : Scene::All()) names.push_back(scene.name);
  return names;
}
INSTANTIATE_TEST_SUITE_P(All, Scenes, testing::Combine(testing::ValuesIn(Names()), testing::Bool()),
                         [](const auto& info) {
                           return std::get<0>(info.param) +
                                  (std::get<1>(info.param) ? "InAPage" : "OnADevice");
                         });
