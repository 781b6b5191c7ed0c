// Shows one of several screens at a time, over the whole stage unless it has a size.
//
// What is asked of it while one screen gives way to the next is done afterwards; the last wish counts.
#pragma once

#include "ui/SkinSlot.h"
#include "ui/desktop/ScreenNavigatorItem.h"

namespace ui {

class ScreenNavigator : public UIControl {
 public:
  void AddScreen(const std::string& id, const ScreenNavigatorItem& item);
  void RemoveScreen(const std::string& id);
  bool HasScreen(const std::string& id) const { return fScreens.count(id) > 0; }
  std::string DefaultScreenID;  // the first one that is added, unless it is set

  Ref<DisplayObject> ShowScreen(const std::string& id);  // null while another one is coming
  Ref<DisplayObject> ShowDefaultScreen();
  void ClearScreen();
  const std::string& ActiveScreenID() const { return fActive.id; }
  const Ref<DisplayObject>& ActiveScreen() const { return fActive.screen; }
  Signal<ScreenNavigator&> OnChange, OnClear;

  // Takes the former screen away and brings the next one, either of which may be none, then calls `done`.
  std::function<void(const Ref<DisplayObject>& former, const Ref<DisplayObject>& next,
                     std::function<void()> done)>
      Transition;

  bool ClipContent() const { return fClipContent; }
  void SetClipContent(bool value) { Change(fClipContent, value); }
  double ScreenOffsetX() const { return fOffset.x; }
  double ScreenOffsetY() const { return fOffset.y; }
  void SetScreenOffsetX(double value) { Change(fOffset.x, value); }
  void SetScreenOffsetY(double value) { Change(fOffset.y, value); }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) {
    fBackground.SetSkin(skin, SkinSlot::For::DISABLED);
  }

  void Construct() override;

 protected:
  void DoDispose() override;
  void Draw() override;

 private:
  struct Shown {
    std::string id;
    Ref<DisplayObject> screen;
    bool isOurs = false;  // to be disposed
    std::vector<Connection> events;
  };
  void BeginTransition(Shown next);
  void EndTransition();

  std::map<std::string, ScreenNavigatorItem> fScreens;
  Shown fActive, fFormer;
  bool fIsInTransition = false;
  std::function<void()> fWish;  // until the transition has ended
  Connection fResize;

  SkinSlot fBackground{*this};
  Point fOffset;
  bool fClipContent = false;
};

}  // namespace ui
