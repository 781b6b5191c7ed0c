// A bubble with an arrow that points at something on the stage and follows it. It keeps inside the stage, and
// closes with a touch elsewhere, with Back or Escape, or when what it points at is gone.
//
//   Callout::Show(text, button, {.Direction = Callout::DIRECTION_UP, .IsModal = false});
#pragma once

#include "ui/Padded.h"
#include "ui/SkinSlot.h"
#include "ui/popup/PopUpManager.h"
#include "ui/popup/StageMargins.h"

namespace platform {
class TouchEvent;
}

namespace ui {

class Callout;

struct CalloutOptions {
  std::string Direction = "any";  // from the origin; "any" is where there is room
  bool IsModal = true;
  std::function<Ref<Callout>()> Factory;  // else the common one
  Ref<Container> Parent;                  // else the stage
};

class Callout : public UIControl, public Padded {
 public:
  static constexpr Literal DIRECTION_ANY = "any", DIRECTION_UP = "up", DIRECTION_DOWN = "down",
                           DIRECTION_LEFT = "left", DIRECTION_RIGHT = "right";

  static Ref<Callout> Show(const Ref<DisplayObject>& content, const Ref<DisplayObject>& origin,
                           const CalloutOptions& options = {});
  // For origins that are no display objects; `bounds` are on the stage, none when the origin is gone.
  using Bounds = std::function<std::optional<Rect>()>;
  static Ref<Callout> ShowFromBounds(const Ref<DisplayObject>& content, Bounds bounds,
                                     const CalloutOptions& options = {});
  static std::function<Ref<Callout>()>& CalloutFactory();
  static OverlayMaker& CalloutOverlayFactory();  // of modal ones
  static StageMargins& StagePadding();           // of all callouts

  void Close();
  Signal<Callout&> OnClose;  // not when it is removed without Close()
  bool IgnoreStageClicks = false;
  Point Offset;  // moves it away from its place

  const Ref<DisplayObject>& Content() const { return fContent; }
  void SetContent(const Ref<DisplayObject>& content);  // the former one is disposed
  const Ref<DisplayObject>& BackgroundSkin() const { return fBackground.Skin(); }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }  // the least size

  // One arrow for each side of the bubble. A negative gap pushes the arrow into the bubble.
  enum class Side { TOP, RIGHT, BOTTOM, LEFT };
  Ref<DisplayObject> ArrowSkin(Side side) const { return fArrows[size_t(side)].skin; }
  void SetArrowSkin(Side side, const Ref<DisplayObject>& skin);
  double ArrowGap(Side side) const { return fArrows[size_t(side)].gap; }
  void SetArrowGap(Side side, double value) { Change(fArrows[size_t(side)].gap, value); }

  const Properties& Table() const override;

 protected:
  void DoDispose() override;
  void Initialize() override;
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  struct Arrow {
    Ref<DisplayObject> skin;
    double gap = 0;
  };
  struct Placement;
  static const Placement kPlacements[];
  void Follow();
  const Placement& Choose(const Rect& origin);
  double RoomAt(const Placement& placement, const Rect& origin);  // what it leaves free there
  void HearTouch(const platform::TouchEvent& event);

  Axis ArrowAxis() const {
    return fSide == Side::TOP || fSide == Side::BOTTOM ? Axis::VERTICAL : Axis::HORIZONTAL;
  }
  bool IsArrowFirst() const { return fSide == Side::TOP || fSide == Side::LEFT; }
  const Arrow& ShownArrow() const { return fArrows[size_t(fSide)]; }
  double ArrowRoom(Axis axis) const;
  void AutoSizeIfNeeded();
  void Layout();

  std::string fDirection = DIRECTION_ANY;
  Bounds fOrigin;
  Rect fLastOrigin;
  bool fIsPlaced = false;  // as it was last drawn
  bool fIsClosing = false;
  Connection fTicks, fTouches, fKeys;
  int fTouchId = -1;

  Ref<DisplayObject> fContent;
  SkinSlot fBackground{*this};
  PerAxis<double> fContentSize{NAN, NAN};
  std::array<Arrow, 4> fArrows;
  Side fSide = Side::TOP;
  double fArrowOffset = 0;  // from the middle of its side
};

}  // namespace ui
