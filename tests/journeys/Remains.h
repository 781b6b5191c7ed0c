// Whether something that is done again and again leaves anything behind. ROUNDS=1000 in the environment does
// it that often.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/Runtime.h"
#include "platform/display/PixelPage.h"

inline std::map<std::string, int> Remains() {
  std::map<std::string, int> remains = util::InstanceCounter::Counts();
  remains["pages of pixels"] = platform::PixelPage::Count();
  remains["on the frame clock"] = int(platform::Runtime::Current().frames().count());
  remains["listeners"] = util::Subscription::listeners;
  return remains;
}

template <class F>
void ExpectNothingRemains(F round) {
  for (int i = 0; i < 2; ++i) round();  // the first time shared pictures are made, and stay
  const std::map<std::string, int> once = Remains();
  const char* rounds = std::getenv("ROUNDS");
  for (int i = rounds ? std::atoi(rounds) : 5; i > 0; --i) round();
  EXPECT_EQ(once, Remains());
}
