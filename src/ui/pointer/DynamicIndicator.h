// The arrow that shows where to press. It flies to its target, so many pixels a frame, and then bobs there.
// It follows a target that moves, hides while that is missing and comes back with it.
//
//   Ref<DynamicIndicator> arrow = DynamicIndicator::GetInstance();
//   arrow->SetTargetHelperId("bottom-build-button");
//   arrow->RemoveOnClickAsync();
//   arrow->AddToStage();
#pragma once

#include "assets/DynamicSprite.h"
#include "platform/FrameClock.h"
#include "ui/pointer/IndicatorTarget.h"

namespace ui {

class DynamicIndicator : public assets::DynamicSprite, public platform::Animatable {
 public:
  // Its picture, pointing down, and the point of it that is put on the target.
  static void Initialize(const std::string& url, const std::string& id, double pivotX, double pivotY);
  static Ref<DynamicIndicator> GetInstance() { return Make<DynamicIndicator>(); }
  DynamicIndicator();  // throws before Initialize()

  // Where the arrow points. The last three start from how it points now.
  static constexpr int ORIENTATION_DOWN = 1, ORIENTATION_UP = 2, ORIENTATION_LEFT = 3, ORIENTATION_RIGHT = 4,
                       ORIENTATION_UP_LEFT = 5, ORIENTATION_UP_RIGHT = 6, ORIENTATION_DOWN_LEFT = 7,
                       ORIENTATION_DOWN_RIGHT = 8, ORIENTATION_CLOCKWISE_45 = 10,
                       ORIENTATION_C_CLOCKWISE_45 = 11, ORIENTATION_OPPOSITE = 12;
  void SetTargetPoint(const Point& onStage, int orientation = ORIENTATION_DOWN);
  void SetTargetHelperId(const std::string& id, int orientation = ORIENTATION_DOWN);
  void SetTarget(const Ref<DisplayObject>& target, int orientation = ORIENTATION_DOWN);
  void ClearTarget();
  Point Offset;    // from the middle of an object
  int Speed = 12;  // pixels a frame

  // Where the flight begins: at an object, or where the last arrow was.
  void BeginFrom(const Ref<DisplayObject>& object);
  void BeginFromLastKnownLocation();

  void AddToStage();
  void RemoveFromStage();
  void OverrideVisible() { fIsHidden = true; }  // until the next target is set

  // When it goes by itself. A click on the target counts from now on, or from when the target is there.
  void RemoveOnClick(bool dispose = false);
  void RemoveOnClickAsync() { fRemovesOnClick = true; }
  void RemoveOnLostTarget() { fRemovesOnLostTarget = true; }
  void RemoveOnNewPopup() { fRemovesOnPopup = true; }
  void RemoveOnStageClick(bool dispose = true, bool delay = true);  // not by the click that called it

  std::function<void()> OnReachTarget;
  std::function<void(DynamicIndicator&)> OnClickOnTarget, OnTargetLost;

  void Construct() override;
  void advanceTime(double seconds) override;

 protected:
  void DoDispose() override;

 private:
  using Target = std::variant<std::monostate, Point, std::string, Weak<DisplayObject>>;
  void Aim(Target target, int orientation);
  Ref<Object> FindTarget() const;  // null for a point
  bool Follow();
  void Fly(double x, double y);
  void Bob();
  void HandleClick();
  void HandleAdded(DisplayObject& added);

  Target fTarget;
  Point fAim;  // on the stage
  int fOrientation = ORIENTATION_DOWN, fNextOrientation = ORIENTATION_DOWN;
  double fTurn = NAN;        // radians a frame; NaN before the flight has begun
  int fBobX = 0, fBobY = 0;  // directions
  Connection fClick, fStageClick;
  bool fHasTarget = false, fHasArrived = false, fIsHidden = false, fDisposesOnRemove = false;
  bool fRemovesOnClick = false, fRemovesOnLostTarget = false, fRemovesOnPopup = false;
};

}  // namespace ui
