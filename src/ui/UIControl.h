// The base of everything that one reads, presses and sees in the interface.
//
// Setters store their value and call Invalidate(); Draw() does the work, once a tick at most, containers
// before what they hold. Initialize() runs when the control first joins the stage, after the theme has styled
// it; what was set before that needs no marks, since the first Draw() finds everything invalid.
//
// Each size is explicit, when it has been set (NaN takes that back), or else what Draw() measures.
#pragma once

#include "core/SystemCore.h"
#include "platform/display/Container.h"
#include "ui/At.h"
#include "ui/ILayoutDisplayObject.h"
#include "ui/TokenList.h"
#include "ui/layout/Room.h"

namespace base {
class IDataSource;
}

namespace ui {

using core::SystemCore;
using platform::Container, platform::DisplayObject, platform::Point, platform::Rect, platform::Sprite;

class AddedWatcher;
class ITextEditor;
class ITextRenderer;

class UIControl : public Container, public ILayoutDisplayObject {
 public:
  bool IsEnabled() const { return fIsEnabled; }
  virtual void SetIsEnabled(bool value);

  // The flags in use: "all", "state", "size", "styles", "data", "scroll", "selected", "skin", "layout",
  // "focus", "textRenderer", "textEditor"; controls add their own.
  void Invalidate(Literal flag = ALL);
  bool IsInvalid() const { return !fInvalid.empty(); }
  bool IsInvalid(Literal flag) const;
  void Validate();  // draws now, for callers that must measure; off the stage it does nothing
  bool IsInitialized() const { return fIsInitialized; }

  template <class T>
  Ref<T> Add(const Ref<T>& part, const At& at = {}) {
    return ui::Add(*this, part, at);
  }

  double width() const override { return fActualWidth; }
  double height() const override { return fActualHeight; }
  void setWidth(double value) override;
  void setHeight(double value) override;
  void SetSize(double width, double height);
  void OmitSize();  // is as large as what it holds
  double MinWidth() const { return fMinWidth; }
  double MinHeight() const { return fMinHeight; }
  double MaxWidth() const { return fMaxWidth; }  // wins over a larger minimum
  double MaxHeight() const { return fMaxHeight; }
  void SetMinWidth(double value) { SetLimit(fMinWidth, value, "MinWidth"); }
  void SetMinHeight(double value) { SetLimit(fMinHeight, value, "MinHeight"); }
  void SetMaxWidth(double value) { SetLimit(fMaxWidth, value, "MaxWidth"); }
  void SetMaxHeight(double value) { SetLimit(fMaxHeight, value, "MaxHeight"); }

  // Controls stand on whole units.
  void setX(double value) override { Container::setX(ToInt32(value)); }
  void setY(double value) override { Container::setY(ToInt32(value)); }

  // With a quick hit area touches ask for the control's rectangle, widened around its middle to the least
  // touch size, and never for its children.
  bool IsQuickHitAreaEnabled() const { return fIsQuickHitAreaEnabled; }
  void SetIsQuickHitAreaEnabled(bool value) { fIsQuickHitAreaEnabled = value; }
  double MinTouchWidth() const { return fMinTouchWidth; }
  double MinTouchHeight() const { return fMinTouchHeight; }
  void SetMinTouchWidth(double value) { fMinTouchWidth = value; }
  void SetMinTouchHeight(double value) { fMinTouchHeight = value; }

  // The theme picks an initializer by these names. Changing them by the four functions styles the control
  // again, on top of what it looks like; changing the list itself doesn't.
  TokenList& NamesList() { return fNames; }
  void AddStyle(const std::string& name) { ModifyStyle({name}, {}); }
  void RemoveStyle(const std::string& name) { ModifyStyle({}, {name}); }
  void ToggleStyle(const std::string& name);
  void ModifyStyle(const std::vector<std::string>& add, const std::vector<std::string>& remove);
  std::string name() const override { return fNames.Value(); }
  void setName(const std::string& names) override { fNames.SetValue(names); }
  bool IsThemeApplied() const { return fIsThemeApplied; }
  void SetIsThemeApplied(bool value) { fIsThemeApplied = value; }
  void SetThemeApplied(const Ref<AddedWatcher>& theme);
  void ForceTheme();  // nothing happens before a theme has styled the control

  const Ref<ILayoutData>& LayoutData() const override { return fLayoutData; }
  void SetLayoutData(Ref<ILayoutData> data) override;
  bool IncludeInLayout() const override { return fIncludeInLayout; }
  void SetIncludeInLayout(bool value) override;

  // A value that the control shows and follows; see InitBind().
  const Ref<base::IDataSource>& DataSource() const { return fDataSource; }
  void SetDataSource(Ref<base::IDataSource> source);

  // For controls that have no factory of their own.
  using TextRendererFactory = std::function<Ref<ITextRenderer>()>;
  using TextEditorFactory = std::function<Ref<ITextEditor>()>;
  static TextRendererFactory& DefaultTextRendererFactory();
  static TextEditorFactory& DefaultTextEditorFactory();

  Signal<UIControl&> OnInitialize, OnResize;
  Signal<UIControl&> OnCreationComplete;  // for owners that fill a control step by step to dispatch
  Var UserData;                           // the owner's own
  std::string LangId;                     // what the tokens of LangOwn() begin with

  void Construct() override;
  Rect getBounds(const DisplayObject* space) const override;  // what stands outside the size doesn't widen it
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  const Properties& Table() const override;

 protected:
  void DoDispose() override;
  static constexpr Literal ALL = "all";

  virtual void Initialize() {}  // once; creates the children
  virtual void Draw() {}        // refreshes what IsInvalid() names, measures, lays out
  void ForceValidate();         // builds and draws all of it now, also off the stage
  virtual void InitBind();      // connects the data source to a property

  // For Draw(): the measured size, unless there is an explicit one. Gives whether the control changed.
  bool SetSizeInternal(double width, double height, bool canInvalidate);
  double ExplicitWidth() const { return fExplicitWidth; }
  double ExplicitHeight() const { return fExplicitHeight; }
  PerAxis<Room> SizeLimits() const;
  bool IsDrawing() const { return fIsDrawing; }
  void AdoptChanges();  // draws what Draw() itself has changed so far without another round
  Rect TouchArea() const;

  // For setters: stores the value and marks the control. Gives whether the value is a new one.
  template <class T>
  bool Change(T& field, const std::type_identity_t<T>& value, Literal flag = "styles") {
    if (field == value) return false;
    field = value;
    Invalidate(flag);
    return true;
  }

  void Require(Literal requirement);  // see UIRequirementManager

  static std::string Lang(const std::string& token);  // the text in the player's language
  std::string LangOwn(const std::string& token) const { return Lang(LangId + "-" + token); }
  static int Scaled(double value) { return SystemCore::Scaled(value); }

 private:
  void Join();
  void Build();
  void DrawNow();
  void Enqueue(bool canWait);
  friend class ValidationQueue;       // takes it out of the queue
  friend class UIRequirementManager;  // keeps its needs here
  void SetLimit(double& limit, double value, const char* name);

  std::vector<Literal> fInvalid, fInvalidNext;  // the latter while Draw() runs
  std::vector<std::string> fRequirements;
  TokenList fNames;
  Weak<AddedWatcher> fTheme;
  Ref<ILayoutData> fLayoutData;
  Connection fLayoutDataChange;
  Ref<base::IDataSource> fDataSource;
  double fExplicitWidth = NAN, fExplicitHeight = NAN, fActualWidth = 0, fActualHeight = 0;
  double fMinWidth = 0, fMinHeight = 0, fMaxWidth = INFINITY, fMaxHeight = INFINITY;
  double fMinTouchWidth = 0, fMinTouchHeight = 0;
  int fOwnInvalidations = 0;  // from inside Draw(), since the control was last valid
  bool fIsEnabled = true, fIsInitialized = false, fIsQueued = false, fIsDrawing = false,
       fIsQuickHitAreaEnabled = false, fIsThemeApplied = false, fIncludeInLayout = true;
};

}  // namespace ui
