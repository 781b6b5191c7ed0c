#include "core/sound/SoundManager.h"

#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Tone.h"

using namespace core;

struct SoundManagerTest : testing::Test {
  SoundManagerTest() {
    files.write("song.wav", Tone(1000));
    sounds.AddExternalSound(SoundManager::MUSIC, files.urlOf("song.wav"), "song");
    sounds.AddExternalSound(SoundManager::FX, files.urlOf("song.wav"), "step");
    Wait(1);
    Listen(1);  // tells that somebody is there
    Wait(1);
  }
  void Wait(int ms) { platform::Runtime::Current().advance(ms); }
  double Loudness() {  // the volume that is heard
    Wait(1);
    Listen(50);  // it gets there smoothly
    return std::round(Listen(50) / 1638.4) / 10;
  }

  const TemporaryFolder folder;
  platform::Folder files{folder.path};
  SoundManager& sounds = SoundManager::GetInstance();
};

TEST_F(SoundManagerTest, ASoundPlaysOnceAtATimeAndGoesOnWhereItWasStopped) {
  const Ref<SoundItem> step = sounds.PlaySound("step");
  int ends = 0;
  const Connection end = step->OnComplete.add([&] { ++ends; });
  Wait(600);
  EXPECT_EQ(step, sounds.PlaySound("step"));
  EXPECT_NEAR(600, step->Position(), 1);
  step->Stop();
  Wait(1000);
  sounds.PlaySound("step");
  Wait(300);
  EXPECT_EQ(0, ends);
  Wait(200);
  EXPECT_EQ(1, ends);
  sounds.PlaySound("step");
  EXPECT_NEAR(0, step->Position(), 1);
  step->Stop();
  sounds.PlaySound("step", 1, 900);
  Wait(150);
  EXPECT_EQ(2, ends);

  sounds.PlaySound("step");
  Wait(100);
  step->Destroy();
  EXPECT_TRUE(step->IsPaused());
  sounds.PlaySound("step");
  Wait(950);
  EXPECT_EQ(2, ends);
  Wait(100);
  EXPECT_EQ(3, ends);
}

TEST_F(SoundManagerTest, WhatIsMutedGoesOnSilentlyAndComesBackAsItWas) {
  const Ref<SoundItem> song = sounds.PlaySound("song", 0.6);
  EXPECT_EQ(0.6, Loudness());
  sounds.MuteAllSounds(SoundManager::MUSIC);
  sounds.MuteAllSounds();
  EXPECT_EQ(0, Loudness());
  song->SetVolume(0.4);
  EXPECT_EQ(0, Loudness());
  sounds.UnmuteAllSounds(SoundManager::MUSIC);
  EXPECT_EQ(0.4, Loudness());
  song->Stop();
  sounds.AddExternalSound(SoundManager::FX, files.urlOf("song.wav"), "late");
  Wait(1);
  sounds.PlaySound("late", 0.8);
  EXPECT_EQ(0, Loudness());
  sounds.UnmuteAllSounds();
  EXPECT_EQ(0.8, Loudness());
}

TEST_F(SoundManagerTest, AFadeEndsASound) {
  const Ref<SoundItem> song = sounds.PlaySound("song");
  song->Fade(0, 0.2, true);
  Wait(100);
  EXPECT_NEAR(0.5, song->Volume(), 0.1);
  EXPECT_FALSE(song->IsPaused());
  Wait(150);
  EXPECT_TRUE(song->IsPaused());
}

TEST_F(SoundManagerTest, ASoundThatCouldNotBeLoadedIsAskedForAgain) {
  EXPECT_FALSE(sounds.PlaySound("none"));
  EXPECT_FALSE(sounds.AddExternalSound(SoundManager::FX, "elsewhere", "step"));
  sounds.AddExternalSound(SoundManager::FX, files.urlOf("late.wav"), "late");
  const Ref<SoundItem> late = sounds.PlaySound("late");
  Wait(10);
  EXPECT_TRUE(late->IsPaused());
  files.write("late.wav", Tone(100));
  sounds.PlaySound("late");
  Wait(10);
  EXPECT_EQ(100, late->Duration());
  EXPECT_FALSE(late->IsPaused());
}

TEST_F(SoundManagerTest, WhatPlayedGoesOnAfterAPause) {
  std::string told;
  const Connection added =
      sounds.OnSoundItemAdded.add([&](SoundItem& item) { told += "added " + item.Name(); });
  const Connection loaded = sounds.OnSoundLoadComplete.add([&](SoundItem& item, double seconds) {
    told += ", " + item.Name() + " " + std::to_string(int(seconds)) + " s";
  });
  const Connection faded =
      sounds.OnFadeComplete.add([&](SoundItem& item) { told += ", " + item.Name() + " faded"; });
  const Connection ended =
      sounds.OnSoundPlayComplete.add([&](SoundItem& item) { told += ", " + item.Name() + " ended"; });
  EXPECT_TRUE(sounds.AddLibrarySound(SoundManager::FX, *files.read("song.wav"), "bell"));
  EXPECT_FALSE(sounds.AddLibrarySound(SoundManager::FX, {}, "bell")) << "the first one stays";
  sounds.PlaySound("song", 0.5);
  Wait(300);
  sounds.PauseAllSounds();
  Wait(5000);
  EXPECT_TRUE(sounds.IsSoundPausedByAll("song"));
  EXPECT_FALSE(sounds.IsSoundPausedByAll("bell"));
  sounds.PlayAllSounds(true);
  Wait(100);
  EXPECT_NEAR(400, sounds.GetSoundPosition("song"), 2);
  EXPECT_EQ(0.5, sounds.GetSoundVolume("song"));
  EXPECT_TRUE(sounds.IsSoundPaused("bell"));
  sounds.StopAllSounds();
  EXPECT_TRUE(sounds.IsSoundPaused("song"));
  sounds.PlayAllSounds(true);
  EXPECT_FALSE(sounds.IsSoundPaused("song"));
  sounds.PlaySound("bell");
  sounds.FadeSound("song", 0, 0.2, true);
  Wait(1100);
  EXPECT_TRUE(sounds.GetSoundItem("song")->IsPaused());
  EXPECT_EQ("added bell, song 1 s, song faded, bell ended", told);
  sounds.RemoveAllSounds();
  EXPECT_TRUE(sounds.Sounds().empty());
}
