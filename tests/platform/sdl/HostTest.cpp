/*
 * Feeds made-up SDL events to an offscreen Host and checks what reaches the display's touches and
 * the native stage. Turn pushes its events, lets the host handle them in one turn and returns what
 * the listeners wrote down since the last call. It also keeps the host's answer in isOpen, which
 * tells whether the program goes on.
 */
#include "platform/sdl/Host.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/display/Display.h"
#include "platform/native/NativeStage.h"

using namespace platform;

// What a real window reports arrives at the stages.
struct HostTest : testing::Test {
  HostTest() {
    Display::Current().start(
        {0, 0, 200, 100}, [] { return Make<Sprite>(); }, true);
    // A first turn before the listeners are added, so that nothing the start brings with it gets
    // into the first test's record.
    Turn();
    touches = Display::Current().touches()->onTouch.add([this](TouchEvent& event) {
      // Each event writes down all current touches and not only the one that changed.
      for (const Touch& t : event.touches())
        heard += std::to_string(t.id) + "@" + NumberText(t.now.x) + (t.isDown() ? "+ " : "- ");
    });
    keys = stage->onKeyDown.add(
        [this](KeyEvent& event) { heard += (event.ctrl ? "ctrl+" : "") + std::to_string(event.code) + " "; });
    wheel = stage->onWheel.add([this](const Point&, double by) { heard += "wheel " + NumberText(by) + " "; });
    size = stage->onResize.add([this] { heard += "width " + NumberText(stage->width()) + " "; });
  }
  std::string Turn(std::initializer_list<SDL_Event> events = {}) {
    // Iterates by copy because SDL_PushEvent wants a pointer to an event that isn't const.
    for (SDL_Event event : events) SDL_PushEvent(&event);
    isOpen = host.turn();
    return std::exchange(heard, "");
  }
  static SDL_Event Button(uint32_t type, int x) {
    SDL_Event event{.type = type};
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    return event;
  }
  static SDL_Event Finger(uint32_t type, int64_t finger, float x) {
    SDL_Event event{.type = type};
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    return event;
  }
  static SDL_Event Key(SDL_Keycode code, uint16_t modifiers = 0) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym = {.sym = code, .mod = modifiers};
    return event;
  }

  // Declared before the connections, so it is destroyed after them and their handlers have a
  // string to write to until the end.
  std::string heard;
  bool isOpen = true;
  Host host{{.width = 200, .height = 100, .isInPage = false, .isOffscreen = true}};
  Ref<NativeStage> stage = NativeStage::Current();
  Connection touches, keys, wheel, size;
};

TEST_F(HostTest, HearsMouseAndWheel) {
  // The mouse has the id 0, which is why fingers are numbered from 1.
  EXPECT_EQ("0@50+ 0@60- ", Turn({Button(SDL_MOUSEBUTTONDOWN, 50), Button(SDL_MOUSEBUTTONUP, 60)}));
  SDL_Event wheel{.type = SDL_MOUSEWHEEL};
  wheel.wheel.preciseY = -1;
  EXPECT_EQ("wheel -40 ", Turn({wheel}));
}

TEST_F(HostTest, NumbersFingersFromOne) {
  // Finger positions are fractions of the window: 0.5 of 200 is 100. The second finger's event
  // repeats the first, hence three entries.
  EXPECT_EQ("1@100+ 1@100+ 2@50+ ",
            Turn({Finger(SDL_FINGERDOWN, 777, 0.5), Finger(SDL_FINGERDOWN, 888, 0.25)}));
  // Lifting finger 777 frees the number 1, which the new finger 999 takes over while 888 keeps its
  // 2.
  EXPECT_EQ("1@100- 2@50+ 2@50+ 1@25+ ",
            Turn({Finger(SDL_FINGERUP, 777, 0.5), Finger(SDL_FINGERDOWN, 999, 0.125)}));
}

TEST_F(HostTest, TranslatesKeys) {
  // Letters arrive as the codes of their capitals, 76 for L and 83 for S. F1 stands in for Back,
  // and as no listener prevents it, the turn ends with the host closed.
  EXPECT_EQ("76 ctrl+83 13 16777238 ",
            Turn({Key(SDLK_l), Key(SDLK_s, KMOD_LCTRL), Key(SDLK_RETURN), Key(SDLK_F1)}));
  EXPECT_FALSE(isOpen);  // Back leaves, unless somebody prevents it
}

TEST_F(HostTest, FollowsTheWindow) {
  SDL_Event resized{.type = SDL_WINDOWEVENT};
  resized.window.event = SDL_WINDOWEVENT_SIZE_CHANGED;
  resized.window.data1 = 300;
  resized.window.data2 = 200;
  // The new size arrives within the same turn and doesn't end the program; only SDL_QUIT does.
  EXPECT_EQ("width 300 ", Turn({resized}));
  EXPECT_TRUE(isOpen);
  Turn({SDL_Event{.type = SDL_QUIT}});
  EXPECT_FALSE(isOpen);
}
