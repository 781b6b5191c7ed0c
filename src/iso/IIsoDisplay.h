// Whatever stands on a layer of the world: it has a point, a footprint of cells and components, and can be
// pressed. IsoDisplay is one with a picture, IsoSpriteAddon one that holds other display objects.
//
//   building->SetIsoPt({12, 30});
//   building->AddComponent(pet);    // the pet stands at the building's point from now on,
//   pet->SetOffset({40, -90});      // comes and goes with it, and is drawn over it
//
// It stands where its point falls in the picture, moved by its offset; x and y follow from these two. Its
// cell is the corner of its footprint with the largest column and row.
#pragma once

#include "iso/IComponent.h"
#include "iso/IsoProjection.h"
#include "platform/display/Touch.h"

namespace iso {

using platform::DisplayObject, platform::TouchEvent;
class GridDisplay;

// What the game notes about an entity; nothing here reads it.
struct IsoState {
  std::string Name;
  std::optional<Point3> TargetPt;
  Weak<DisplayObject> Target;
  Var Data;
};

class IIsoDisplay : public IComponent {
 public:
  ~IIsoDisplay() override;
  virtual DisplayObject& View() = 0;

  Ref<GridDisplay> Layer() const;
  void Remove();  // from its layer

  // Off a layer there are no cells and no places on the stage: reading throws, writing changes nothing.
  Point3 Pt() const { return fTarget ? fTarget->Pt() : fPt; }
  void SetPt(const Point3& point);
  Cell IsoPt() const;
  void SetIsoPt(const Cell& cell);
  Point ScreenPt() const;
  void SetScreenPt(const Point& onStage);
  const Point& Offset() const { return fOffset; }
  void SetOffset(const Point& offset);
  int DistanceFrom(const IIsoDisplay& other) const;
  IsoState& State();  // made when it is first asked for

  int IsoWidth() const { return fIsoWidth; }
  int IsoHeight() const { return fIsoHeight; }
  void SetIsoSize(int width, int height);

  // The smaller ones are drawn first: how far down the screen the middle of its footprint lies.
  int AbsoluteDepth() const;

  // A component that is an entity itself: after its owner, so over it, or before it, or where its own depth
  // puts it. Those of one owner follow each other by their order, those of a lower one nearer to the viewer.
  enum class Sort { NORMAL, FRONT, BACK };
  Sort SortPolicy() const { return fSortPolicy; }
  int SortOrder() const { return fSortOrder; }
  void SetSort(Sort policy, int order = 0);
  IIsoDisplay* TargetIso() const { return fTarget; }  // its owner, or null

  void AddComponent(const Ref<IComponent>& component);
  void RemoveComponent(const Ref<IComponent>& component);
  const std::vector<Ref<IComponent>>& Components() const { return fComponents; }

  // Whether it hears of touches. Others let them through to what lies behind.
  bool IsInteractive() const { return fOnTouch.IsConnected(); }
  void SetIsInteractive(bool value);
  Signal<IIsoDisplay&> OnRollOver, OnRollOut, OnPress;
  Signal<IIsoDisplay&, TouchEvent&> OnRelease;
  Signal<IIsoDisplay&, bool> IsInteractiveChanged;

  // As a component.
  void OnSetup(IIsoDisplay& owner) override;
  void OnOwnerAddedToLayer() override;
  void OnOwnerMoved() override { Place(); }
  void OnOwnerRemovedFromLayer() override { Remove(); }
  void OnRemove() override;

 protected:
  void Measure();     // after a change of the picture's size
  void EndOnLayer();  // for DoDispose()

  virtual void RollOver() {}
  virtual void RollOut() {}
  virtual void Pressed() {}
  virtual void Released(TouchEvent&) {}

 private:
  friend class GridDisplay;
  friend class DepthOrder;
  template <class F>
  void TellComponents(const F& tell) {
    if (fComponents.empty()) return;
    for (const Ref<IComponent>& component : std::vector(fComponents)) tell(*component);
  }
  void Place();
  void HandleTouch(TouchEvent& event);
  void EndRollOver();

  GridDisplay* fLayer = nullptr;
  size_t fPlace = 0;  // in the layer's drawing order
  Point3 fPt;
  Point fOffset;
  int fIsoWidth = 0, fIsoHeight = 0, fSortOrder = 0;
  Sort fSortPolicy = Sort::FRONT;
  bool fIsRolledOver = false;
  IIsoDisplay* fTarget = nullptr;
  std::vector<Ref<IComponent>> fComponents;
  Ref<IsoState> fState;
  Connection fOnTouch;
};

}  // namespace iso
