/*
 * Drives particle systems through simulated time and checks how many particles live and how far
 * they spread. Sparks builds a system from XML and adds it to the runtime's frames, so that
 * advance() moves it on. The cases then start it, let time pass and read its count or its bounds.
 */
#include <gtest/gtest.h>

#include "platform/Runtime.h"
#include "platform/display/ParticleSystem.h"
#include "platform/display/Texture.h"

using namespace platform;

static Ref<ParticleSystem> Sparks(const std::string& more = "") {
  const auto xml = Xml::Parse("<particles most='20'><life value='0.5'/><speed value='100'/>" + more +
                              "<size value='10' end='0'/></particles>");
  const Ref<ParticleSystem> sparks = Make<ParticleSystem>(*xml, Texture::White());
  Runtime::Current().frames().add(sparks);
  return sparks;
}

TEST(Particles, FlyWhileTheyAreWantedAndThenDieOut) {
  const Ref<ParticleSystem> sparks = Sparks();
  Runtime::Current().advance(500);
  EXPECT_EQ(0, sparks->count());
  for (int again = 0; again < 2; ++again) {
    // With 20 particles living 0.5 s each, about 40 start per second, so 0.29 s gives some 12. The
    // second round shows that a system that has died out can be started again.
    sparks->start(0.3);
    Runtime::Current().advance(290);
    EXPECT_NEAR(12, sparks->count(), 2);
    EXPECT_TRUE(sparks->isEmitting());
    Runtime::Current().advance(900);
    EXPECT_EQ(0, sparks->count());
  }
  sparks->start();
  Runtime::Current().advance(5000);
  EXPECT_NEAR(20, sparks->count(), 1);
  sparks->dispose();
  EXPECT_FALSE(Runtime::Current().frames().contains(*sparks));
}

TEST(Particles, GoWhereTheirAngleAndTheGroundPullThem) {
  const struct {
    const char* says;
    const char* more;
    double x, y;  // of the farthest after 0.45 s
  } cases[] = {
      {"to the right", "<angle value='0'/>", 1, 0},
      {"upwards", "<angle value='90'/>", 0, -1},
      {"and down again", "<angle value='0'/><gravity value='900'/>", 1, 1},
  };
  for (const auto& c : cases) {
    const Ref<ParticleSystem> sparks = Sparks(c.more);
    sparks->emitter = {50, 50};
    sparks->start();
    Runtime::Current().advance(450);
    const Rect bounds = sparks->getBounds(sparks.get());
    // At speed 100 a particle flies 45 in 0.45 s, from 50 to 95 or to 5, well past the limits of
    // 70 and 30. Gravity of 900 adds about 91 downwards, and y grows downwards.
    const auto reaches = [](double from, double to) { return to > 70 ? 1 : from < 30 ? -1 : 0; };
    EXPECT_EQ(c.x, reaches(bounds.x, bounds.right())) << c.says;
    EXPECT_EQ(c.y, reaches(bounds.y, bounds.bottom())) << c.says;
  }
}
