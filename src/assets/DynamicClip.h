// A sprite that plays the pictures of an atlas whose names begin with its id, in the order of the names.
//
//   Ref<DynamicClip> pet = Make<DynamicClip>(url, "");
//   pet->AddAction("walk", 5, 10);  // the end is excluded
//   pet->RepeatAction("walk");
//
// The frame follows from the time. So a clip that isn't drawn rests, and is right when it is seen again.
#pragma once

#include "assets/DynamicSprite.h"
#include "platform/FrameClock.h"

namespace assets {

class DynamicClip : public DynamicSprite, public platform::Animatable {
 public:
  explicit DynamicClip(const std::string& url = "", const Id& id = {}, bool play = false,
                       const PictureOptions& options = {})
      : DynamicSprite(url, id, options), fIsPlaying(play) {}

  // Without a range: all frames. It goes on from the present frame if that is one of them.
  void Repeat(int from = -1, int to = -1);
  void Pause(int frame = -1);  // -1 = the one shown
  void NextFrame();
  void PreviousFrame();
  int CurrentFrame() const { return fCurrent; }
  int FPS() const { return fFPS; }
  void SetFPS(int value);  // 0 stands still
  // How far ahead of the others it plays, in ticks, so that a crowd doesn't march in step.
  void SetPhase(int ticks) { fPhase = ticks; }
  std::function<void()> DoOnRewind;  // all frames were shown and the first one comes again

  // Ranges with names. The next and the previous one are those in the order of adding, without the excluded.
  void AddAction(const std::string& name, int from, int to);
  void RepeatAction(const std::string& name);
  void NextAction(const std::vector<std::string>& exclude = {}) { StepAction(1, exclude); }
  void PreviousAction(const std::vector<std::string>& exclude = {}) { StepAction(-1, exclude); }

  void advanceTime(double seconds) override;
  void render(platform::Painter& painter) override;

  bool Animated() const override { return true; }
  void SetFrames(const Frames& frames) override;

 protected:
  void DoDispose() override;

 private:
  int NumFrames() const { return GetFrames().count() > 1 ? int(GetFrames().count()) : 0; }
  bool HasRange() const { return fTo >= 0 && fTo >= fFrom; }
  void Wrap();
  void Show();
  void JoinClock();
  void StepAction(int step, const std::vector<std::string>& exclude);

  struct Action {
    std::string name;
    int from, to;
  };
  std::vector<Action> fActions;
  size_t fAction = 0;
  int fCurrent = 0, fShown = -1, fFrom = -1, fTo = -1, fFPS = 12, fPhase = 0;
  int64_t fSince = 0;       // the tick in which the present frame came
  uint64_t fLastDrawn = 0;  // among the display's pictures
  bool fIsPlaying, fIsMoving = false, fIsResting = false;
};

}  // namespace assets
