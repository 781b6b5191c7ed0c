#include "platform/sdl/Speaker.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

using namespace platform;

TEST(Speaker, AsksForSoundsFromItsOwnThread) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const Speaker speaker;
  ASSERT_TRUE(speaker.isOpen());
  for (int i = 0; i < 500 && !Mixer::Current()->isHeard(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    Runtime::Current().advance(10);
  }
  EXPECT_TRUE(Mixer::Current()->isHeard());
}

TEST(Speaker, AMachineWithoutOneIsNoError) {
  setenv("SDL_AUDIODRIVER", "none such", 1);
  EXPECT_FALSE(Speaker().isOpen());
  EXPECT_EQ(Log::LevelId(Log::LEVEL_INFO), Log::Entries().at(0).Severity);
}
