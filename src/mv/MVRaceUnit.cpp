#include "mv/MVRaceUnit.h"

#include "ui/At.h"

namespace mv {

MVRaceUnit::Shape MVRaceUnit::GetShape() const {
  using larch::Particles;
  return {.body = -312,
          .boosters = {88, -203},
          .rocket = {90, 8},
          .smoke = {180, 28},
          .sparks = {178, 32},
          .sparkName = Particles::SMOKE,
          .sparkScale = 2,
          .sparkTime = 1};
}

// Each wheel has three frames of the car's picture. The body hides those on the far side.
void MVRaceUnit::AddRunner() {
  constexpr int nearFront = 1, farFront = 5, nearRear = 9, farRear = 13;
  for (const int frame : {farRear, farFront}) AddWheel(frame);
  AddClip(PictureUrl(*fPet), "0000");
  for (const int frame : {nearRear, nearFront}) AddWheel(frame);
}

void MVRaceUnit::AddWheel(int firstFrame) {
  const auto wheel =
      ui::Add(*this, util::Make<larch::DynamicClip>(PictureUrl(*fPet), ""), {0, GetShape().body});
  wheel->AddAction("turn", firstFrame, firstFrame + 3);
  wheel->RepeatAction("turn");
  wheel->SetFPS(0);
  fWheels.push_back(wheel);
}

void MVRaceUnit::Follow(const larch::RaceRunner& runner) {
  RaceUnit::Follow(runner);
  for (const auto& wheel : fWheels) wheel->SetFPS(runner.Tile() == 0 ? 0 : int(runner.Speed() / 14));
}

}  // namespace mv
