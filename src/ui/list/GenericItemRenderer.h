// The base of a list's tiles: a toggle button that shows one item. The list hands it another one when its own
// has left the view, so RenderItem() leaves nothing of the former.
//
//   void QuestTile::RenderItem() { SetCaption(As<Quest>(fData)->Name()); }
//
// A tile sets its size in Initialize() or RenderItem(): that of a typical item decides the layout.
#pragma once

#include "ui/button/Button.h"

namespace ui {

class List;

class GenericItemRenderer : public Button {
 public:
  const Var& Data() const { return fData; }
  void SetData(const Var& item) { Change(fData, item, "data"); }
  // Of the item. When others come and go before it, only tiles that read it while drawing are rendered anew.
  int Index() const;
  void SetIndex(int value);
  Ref<List> Owner() const;
  void SetOwner(List& list);
  bool IsSample = false;  // the list only measures it

  // Finger and mouse are on it no more: it has moved away from them, or shows another item.
  virtual void LetGo();

  void Construct() override;

 protected:
  virtual void RenderItem() = 0;
  void Draw() override;

  Var fData;

 private:
  int fIndex = -1;
  mutable bool fShowsIndex = false;
  Weak<List> fOwner;
};

}  // namespace ui
