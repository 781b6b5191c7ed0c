// Shows the items of a collection by renderers that can be scrolled. There are only as many as are in view;
// one that leaves it at one end returns at the other with the next item.
//
//   list->SetItemRendererType(Class<QuestTile>());
//   list->SetDataProvider(Make<ListCollection>(quests));
//   Keep(list->OnChange.add([this](List& list) { Open(As<Quest>(list.SelectedItem())); }));
#pragma once

#include "base/list/DataSource.h"
#include "ui/SkinSlot.h"
#include "ui/list/GenericItemRenderer.h"
#include "ui/scroll/Scroller.h"

namespace ui {

using base::ListCollection;

class ListDataViewPort;

class List : public UIControl, public Padded, public base::IListControl {
 public:
  List();

  const Ref<ListCollection>& DataProvider() const { return fDataProvider; }
  void SetDataProvider(Ref<ListCollection> items) override;  // from its beginning
  const Ref<ILayout>& Layout() const { return fLayout; }     // by default one column, as wide as the list
  void SetLayout(Ref<ILayout> layout);

  const Factory& ItemRendererType() const { return fItemRendererType; }  // of a GenericItemRenderer
  void SetItemRendererType(const Factory& type);
  const Ref<PropertyBag>& ItemRendererProperties() { return fItemRendererProperties.Get(); }
  const std::string& ItemRendererName() const { return fItemRendererName; }  // a style name for each
  void SetItemRendererName(const std::string& name);
  const Var& TypicalItem() const { return fTypicalItem; }  // gives tiles their size; by default the first
  void SetTypicalItem(const Var& item);

  int SelectedIndex() const { return fSelectedIndex; }  // -1 = none
  void SetSelectedIndex(int value);
  Var SelectedItem() const;
  void SetSelectedItem(const Var& item);  // without OnChange
  bool IsSelectable() const { return fIsSelectable; }
  void SetIsSelectable(bool value);
  bool AutoResetSelected = false;  // right after OnChange, so that each tap is one

  double HorizontalScrollPosition() const { return fScroller->ScrollPosition(Axis::HORIZONTAL); }
  double VerticalScrollPosition() const { return fScroller->ScrollPosition(Axis::VERTICAL); }
  void SetHorizontalScrollPosition(double v) { fScroller->SetScrollPosition(Axis::HORIZONTAL, v); }
  void SetVerticalScrollPosition(double v) { fScroller->SetScrollPosition(Axis::VERTICAL, v); }
  double MaxHorizontalScrollPosition() const { return fScroller->MaxScrollPosition(Axis::HORIZONTAL); }
  double MaxVerticalScrollPosition() const { return fScroller->MaxScrollPosition(Axis::VERTICAL); }
  int PageIndex(Axis axis) const { return fScroller->PageIndex(axis); }
  // These happen at the next redraw.
  void ScrollToDisplayIndex(int index, double seconds = 0);  // to the middle of the view, if there it can be
  void ScrollToPosition(double position, Axis axis = Axis::HORIZONTAL, double seconds = 0);
  void ScrollByIndex(int offset, double seconds = 0);  // to the right
  void StopScrolling() { fScroller->StopScrolling(); }

  const Ref<PropertyBag>& ScrollerProperties() { return fScrollerProperties.Get(); }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fSkins.SetSkin(skin); }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) {
    fSkins.SetSkin(skin, SkinSlot::For::DISABLED);
  }
  int ContentWidth() { return ContentSize().horizontal; }  // of all items
  int ContentHeight() { return ContentSize().vertical; }

  Signal<List&> OnChange;  // of the selection
  Signal<List&> OnScroll;
  Signal<List&, const Var&, int, platform::TouchEvent&> OnItemTouch;

  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  void Select(int index);
  void SizeScroller();
  PerAxis<int> ContentSize();
  PerAxis<double> PositionOf(int index) const;  // that shows it in the middle
  void ScrollAsAsked();

  Ref<Scroller> fScroller;
  Ref<ListDataViewPort> fViewPort;
  PartProperties fScrollerProperties{*this}, fItemRendererProperties;
  SkinSlot fSkins{*this};

  Ref<ListCollection> fDataProvider;
  Connection fReset;
  Ref<ILayout> fLayout;
  Factory fItemRendererType;
  std::string fItemRendererName;
  Var fTypicalItem;
  int fSelectedIndex = -1;
  bool fIsSelectable = true;

  struct ScrollRequest {
    double target, seconds;
  };
  std::optional<ScrollRequest> fToIndex;
  PerAxis<std::optional<ScrollRequest>> fToPosition;
};

}  // namespace ui
