#include "platform/sound/Sound.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "tests/support/Damage.h"
#include "tests/support/Tone.h"

using namespace platform;

struct SoundTest : testing::Test {
  Runtime& runtime = Runtime::Current();
  Ref<Sound> Loaded(int ms) {
    const Ref<Sound> sound = Make<Sound>(Tone(ms));
    runtime.advance(1);
    return sound;
  }
};

TEST_F(SoundTest, ASoundEndsOnTimeThoughNobodyHearsIt) {
  const Ref<Sound> sound = Loaded(300);
  EXPECT_NEAR(300, sound->length(), 0.1);
  std::string ends;
  const Ref<Channel> once = sound->play(100), thrice = sound->play(0, 2), stopped = sound->play();
  Connection a = once->onEnd.add([&] { ends += "once "; }), b = thrice->onEnd.add([&] { ends += "thrice "; }),
             c = stopped->onEnd.add([&] { ends += "never"; });
  runtime.advance(150);
  EXPECT_NEAR(250, once->position(), 1);
  stopped->stop();
  EXPECT_EQ("", ends);
  runtime.advance(100);
  EXPECT_EQ("once ", ends);
  EXPECT_NEAR(150, stopped->position(), 1);
  runtime.advance(640);
  EXPECT_EQ("once ", ends);
  runtime.advance(30);
  EXPECT_EQ("once thrice ", ends);
}

TEST_F(SoundTest, APlaybackBeginsWhenItsSoundHasLoaded) {
  const Ref<Sound> sound = Make<Sound>(Tone(100));
  bool hasEnded = false;
  const Ref<Channel> channel = sound->play();
  Connection end = channel->onEnd.add([&] { hasEnded = true; });
  EXPECT_EQ(0, sound->length());
  runtime.advance(90);
  EXPECT_FALSE(hasEnded);
  runtime.advance(20);
  EXPECT_TRUE(hasEnded);
}

TEST_F(SoundTest, WhoTurnsTheSoundOnHearsItFromWhereItHasGotTo) {
  const Ref<Sound> sound = Loaded(1000);
  const Ref<Channel> channel = sound->play(0, 0, 0.5);
  runtime.advance(800);
  EXPECT_EQ(0, Listen(10));  // the first request only tells that somebody is there
  runtime.advance(1);
  EXPECT_NEAR(64 * 256 / 2, Listen(100), 200);
  channel->setVolume(0.1);
  Listen(20);
  EXPECT_NEAR(64 * 256 / 10, Listen(20), 50);
  EXPECT_GT(Listen(50), 0);
  Listen(50);
  EXPECT_EQ(0, Listen(100));
}

TEST_F(SoundTest, AStoppedSoundFadesWithoutAClick) {
  Listen(1);
  runtime.advance(1);
  const Ref<Channel> channel = Loaded(1000)->play();
  Listen(10);
  channel->stop();
  std::vector<StereoSample> heard(1000);
  Mixer::Current()->mix(heard.data(), 1000);
  EXPECT_GT(std::abs(heard[0].left), 15000);
  EXPECT_LT(std::abs(heard[999].left), 100);
  EXPECT_EQ(0, Listen(10));
}

TEST_F(SoundTest, AMachineThatHasSleptPlaysNoEndedSoundBesideTheNext) {
  Listen(1);
  runtime.advance(1);
  const Ref<Channel> channel = Loaded(60000)->play();
  EXPECT_GT(Listen(10), 0);
  runtime.turn(8 * 60 * 60 * 1000, 0);
  runtime.advance(2000);
  Listen(10);  // it fades
  EXPECT_EQ(0, Listen(10));
}

TEST_F(SoundTest, WhatIsNoSoundSaysSo) {
  for (const Bytes& file :
       {Bytes(), Bytes("RIFF"), Bytes("RIFF....WAVEfmt "), Bytes("no sound at all, not even noise")}) {
    const Ref<Sound> sound = Make<Sound>(file);
    std::string error;
    Connection c = sound->onLoadError.add([&](const std::string& why) { error = why; });
    const Ref<Channel> channel = sound->play();
    runtime.advance(1000);
    EXPECT_FALSE(error.empty());
    EXPECT_EQ(0, channel->position());
  }
}

// A quarter of a second at 440 Hz.
static Bytes ToneMp3() {
  std::ifstream file("tests/platform/sound/samples/tone.mp3", std::ios::binary);
  return Bytes(std::string(std::istreambuf_iterator<char>(file), {}));
}

TEST_F(SoundTest, AnMp3LastsAsLongAsItsMusicAndLoopsWithoutAGap) {
  Listen(1);
  const Ref<Sound> sound = Make<Sound>(ToneMp3());
  runtime.advance(1);
  EXPECT_NEAR(250, sound->length(), 0.1);
  const Ref<Channel> channel = sound->play(0, 1);
  Listen(230);
  for (int i = 0; i < 10; ++i) EXPECT_GT(Listen(4), 8000);  // across the seam
}

TEST_F(SoundTest, DamagedFilesPlayWhatTheyCan) {
  for (const Bytes& sample : {Tone(50), ToneMp3()})
    ReadDamaged(sample, 2000, [](const Bytes& bytes) {
      const Result<Ref<Decoder>> decoder = Decoder::Open(Make<Bytes>(bytes));
      if (!decoder) return;
      std::vector<StereoSample> samples(4096);
      for (const int64_t from : {int64_t(0), decoder->length() / 2, decoder->length()}) {
        decoder->seek(from);
        decoder->read(samples.data(), 4096);
      }
    });
}
