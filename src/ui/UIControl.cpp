/*
 * Takes a control from joining the stage to being drawn, and keeps its size, styles and data
 * source. Join builds it once and marks everything invalid; later changes go through Invalidate,
 * which puts the control into the ValidationQueue. The queue calls Validate, which draws by
 * DrawNow if there are marks. Marks made during a drawing are kept apart in fInvalidNext, so that
 * they outlive the clearing at its end.
 */
#include "ui/UIControl.h"

#include "base/NotImplementedError.h"
#include "base/list/IDataSource.h"
#include "base/text/LocalizationManager.h"
#include "ui/AddedWatcher.h"
#include "ui/UIRequirementManager.h"
#include "ui/ValidationQueue.h"
#include "ui/text/BitmapTextRenderer.h"
#include "ui/text/NativeTextEditor.h"

namespace ui {

void UIControl::Construct() {
  Container::Construct();
  InstanceCounter::Register(*this);
  Keep(onAddedToStage.add([this] { Join(); }));
}

void UIControl::DoDispose() {
  // The source lets go of the control first, while the control is still whole.
  SetDataSource(nullptr);
  Container::DoDispose();
  OnInitialize.removeAll();
  OnResize.removeAll();
  OnCreationComplete.removeAll();
  OnLayoutDataChange.removeAll();
}

// It is tried again when it is next drawn or added, so nothing of a failed attempt may stay.
void UIControl::Build() {
  const std::vector<Ref<DisplayObject>> former = children();
  try {
    Initialize();
    // Set only after Initialize() has succeeded, so Invalidate() does nothing during it, and after
    // a failure the next Join() builds again.
    fIsInitialized = true;
  } catch (...) {
    // This walks a copy, since removeChild() changes the list. Children that were there before the
    // attempt stay.
    for (const Ref<DisplayObject>& child : std::vector(children()))
      if (std::find(former.begin(), former.end(), child) == former.end()) removeChild(child, true);
    throw;
  }
}

void UIControl::Join() {
  if (!fIsInitialized) {
    Build();
    Invalidate();
    OnInitialize.dispatch(*this);
  } else if (IsInvalid()) {
    Enqueue(false);  // it changed while it was away, or left before it was drawn
  }
}

// ---- Validation

static void Mark(std::vector<Literal>& flags, Literal flag) {
  if (std::find(flags.begin(), flags.end(), flag) == flags.end()) flags.push_back(flag);
}

bool UIControl::IsInvalid(Literal flag) const {
  // A mark of ALL answers for each flag that is asked about.
  return std::any_of(fInvalid.begin(), fInvalid.end(), [&](Literal f) { return f == flag || f == ALL; });
}

void UIControl::Invalidate(Literal flag) {
  if (!fIsInitialized) return;
  // DrawNow() clears fInvalid after Draw(), which would lose a mark made meanwhile; hence the
  // second list.
  Mark(fIsDrawing ? fInvalidNext : fInvalid, flag);
  if (fIsQueued || !isOnStage()) return;
  // Only the first mark of a drawing gets here, as the later ones find the control queued. The
  // count is thus one of drawings in a row that invalidated their own control; a mark from outside
  // that queues it starts again at 0.
  fOwnInvalidations = fIsDrawing ? fOwnInvalidations + 1 : 0;
  // A control that is never satisfied with itself gets ten drawings a tick, then one.
  constexpr int kMost = 10;
  if (fOwnInvalidations == kMost) Log::Warn(ClassName(*this) + " changes itself whenever it is drawn");
  Enqueue(fOwnInvalidations >= kMost);
}

void UIControl::Enqueue(bool canWait) {
  fIsQueued = true;
  ValidationQueue::Current()->AddControl(RefTo(this), canWait);
}

void UIControl::Validate() {
  if (fIsDrawing || !isOnStage()) return;
  // A parent may measure the control before it has been built, or an earlier attempt to build it
  // may have failed.
  if (!fIsInitialized) Join();
  if (IsInvalid()) DrawNow();
}

void UIControl::ForceValidate() {
  if (fIsDrawing) return;
  if (!fIsInitialized) Join();
  // Marked directly, since Invalidate() would also queue a control that is on the stage.
  Mark(fInvalid, ALL);
  DrawNow();
}

void UIControl::DrawNow() {
  struct Drawing {  // one that fails keeps its marks for the next time
    UIControl& control;
    explicit Drawing(UIControl& c) : control(c) { control.fIsDrawing = true; }
    ~Drawing() {
      // This runs after the clearing below, so the marks made by Draw() become those of the next
      // round. When Draw() throws, the clearing is skipped and both old and new marks stay.
      control.AdoptChanges();
      control.fIsDrawing = false;
    }
  } drawing(*this);
  Draw();
  fInvalid.clear();
}

void UIControl::AdoptChanges() {
  // When Draw() calls this, the marks are cleared along with its own at the end. The control may
  // be queued already, but the queue passes over one without marks.
  for (const Literal flag : fInvalidNext) Mark(fInvalid, flag);
  fInvalidNext.clear();
}

// ---- Sizes

bool UIControl::SetSizeInternal(double width, double height, bool canInvalidate) {
  const auto choose = [](double explicitSize, double measured, double min, double max, double present) {
    // An explicit size is taken as it is, past the limits. A measured one is raised to the minimum
    // first and then cut to the maximum: 50 with a minimum of 100 and a maximum of 80 gives 80.
    // NaN for both keeps the present size.
    if (!std::isnan(explicitSize)) return explicitSize;
    return std::isnan(measured) ? present : std::min(max, std::max(min, measured));
  };
  const double newWidth = choose(fExplicitWidth, width, fMinWidth, fMaxWidth, fActualWidth);
  const double newHeight = choose(fExplicitHeight, height, fMinHeight, fMaxHeight, fActualHeight);
  if (newWidth == fActualWidth && newHeight == fActualHeight) return false;
  fActualWidth = newWidth;
  fActualHeight = newHeight;
  if (canInvalidate) Invalidate("size");
  OnResize.dispatch(*this);
  return true;
}

void UIControl::setWidth(double value) {
  // By plain comparison NaN differs from NaN, and a width that is measured already would be set
  // anew.
  if (!SameOrNaN(value, fExplicitWidth)) SetSize(value, fExplicitHeight);
}
void UIControl::setHeight(double value) {
  if (!SameOrNaN(value, fExplicitHeight)) SetSize(fExplicitWidth, value);
}

void UIControl::SetSize(double width, double height) {
  // Found out before the explicit sizes are overwritten. When a size is taken back,
  // SetSizeInternal() gets NaN and keeps the old number, so it may see no change; the mark below
  // makes Draw() measure again.
  const bool isMeasuredAgain = (std::isnan(width) && !std::isnan(fExplicitWidth)) ||
                               (std::isnan(height) && !std::isnan(fExplicitHeight));
  fExplicitWidth = width;
  fExplicitHeight = height;
  SetSizeInternal(width, height, true);
  if (isMeasuredAgain) Invalidate("size");
}

void UIControl::OmitSize() {
  // The farthest right and lower edges count, from 0 on: children at x 10 with width 50 and at x
  // 40 with width 30 give 70. What lies left of or above 0 adds nothing.
  double width = 0, height = 0;
  for (const Ref<DisplayObject>& child : children()) {
    width = std::max(width, child->x() + child->width());
    height = std::max(height, child->y() + child->height());
  }
  SetSizeInternal(width, height, false);
}

void UIControl::SetLimit(double& limit, double value, const char* name) {
  // NaN would never equal the stored limit and would make the outcome of min and max depend on the
  // order of their arguments.
  if (std::isnan(value)) throw std::invalid_argument(std::string(name) + " cannot be NaN");
  if (limit == value) return;
  limit = value;
  Invalidate("size");
}

Rect UIControl::getBounds(const DisplayObject* space) const {
  return clipRect() ? Container::getBounds(space)
                    : getMatrix(space).boundsOf({0, 0, fActualWidth, fActualHeight});
}

PerAxis<Room> UIControl::SizeLimits() const {
  return {{fExplicitWidth, fMinWidth, fMaxWidth}, {fExplicitHeight, fMinHeight, fMaxHeight}};
}

Rect UIControl::TouchArea() const {
  const double width = std::max(fActualWidth, fMinTouchWidth),
               height = std::max(fActualHeight, fMinTouchHeight);
  // A width of 20 with a least touch width of 44 gives x = (20 - 44) / 2 = -12, so 12 units are
  // added on each side.
  return {(fActualWidth - width) / 2, (fActualHeight - height) / 2, width, height};
}

Ref<DisplayObject> UIControl::hitTest(const Point& local, bool forTouch) {
  if (!fIsQuickHitAreaEnabled) return Container::hitTest(local, forTouch);
  if (forTouch && !(visible() && touchable())) return nullptr;
  return TouchArea().contains(local) ? RefTo(this) : nullptr;
}

// ---- Styles

void UIControl::ModifyStyle(const std::vector<std::string>& add, const std::vector<std::string>& remove) {
  // All names are changed before the theme is asked once. Removing comes last, so a name in both
  // lists ends up removed.
  bool hasChanged = false;
  for (const std::string& style : add) hasChanged |= fNames.Add(style);
  for (const std::string& style : remove) hasChanged |= fNames.Remove(style);
  if (hasChanged) ForceTheme();
}

void UIControl::ToggleStyle(const std::string& style) {
  fNames.Toggle(style);
  ForceTheme();
}

void UIControl::SetThemeApplied(const Ref<AddedWatcher>& theme) {
  fTheme = theme;
  fIsThemeApplied = true;
}

void UIControl::ForceTheme() {
  // The theme is held weakly and may be gone; the lock keeps it alive during the call.
  const Ref<AddedWatcher> theme = fTheme.lock();
  if (fIsThemeApplied && theme) theme->ForceStyles(*this);
}

// ---- State, layout, data

void UIControl::SetIsEnabled(bool value) {
  if (fIsEnabled == value) return;
  fIsEnabled = value;
  Invalidate("state");
}

void UIControl::SetLayoutData(Ref<ILayoutData> data) {
  if (fLayoutData == data) return;
  fLayoutData = std::move(data);
  // The connection to the former data is given up first, also when the new data is null and there
  // is nothing to follow.
  fLayoutDataChange = {};
  if (fLayoutData)
    fLayoutDataChange =
        fLayoutData->OnChange.add(WhileAlive(this, [this] { OnLayoutDataChange.dispatch(*this); }));
  OnLayoutDataChange.dispatch(*this);
}

void UIControl::SetIncludeInLayout(bool value) {
  if (fIncludeInLayout == value) return;
  fIncludeInLayout = value;
  OnLayoutDataChange.dispatch(*this);
}

std::string UIControl::Lang(const std::string& token) { return base::Lang(token); }

void UIControl::Require(Literal requirement) { UIRequirementManager::Add(*this, requirement); }

void UIControl::SetDataSource(Ref<base::IDataSource> source) {
  // The former source is released before it is replaced, and InitBind() runs when the new one is
  // in place for it to read. Null never gets to InitBind(), which throws unless a subclass
  // overrides it.
  if (fDataSource) fDataSource->RemoveBindTarget(*this);
  fDataSource = std::move(source);
  if (fDataSource) InitBind();
}

namespace {
// The defaults are kept per Context and handed out by reference, so assigning to one replaces it
// for later callers in that Context.
struct Factories {
  UIControl::TextRendererFactory text = [] { return Make<BitmapTextRenderer>(); };
  UIControl::TextEditorFactory editor = [] { return Make<NativeTextEditor>(); };
};
}  // namespace
UIControl::TextRendererFactory& UIControl::DefaultTextRendererFactory() {
  return Context::Of<Factories>().text;
}
UIControl::TextEditorFactory& UIControl::DefaultTextEditorFactory() {
  return Context::Of<Factories>().editor;
}

void UIControl::InitBind() { throw base::NotImplementedError("Override InitBind in subclass"); }

const Properties& UIControl::Table() const {
  using C = UIControl;
  static const Properties t = Extend(
      Container::Table(),
      {Prop("IsEnabled", &C::IsEnabled, &C::SetIsEnabled), Prop("MinWidth", &C::MinWidth, &C::SetMinWidth),
       Prop("MinHeight", &C::MinHeight, &C::SetMinHeight), Prop("MaxWidth", &C::MaxWidth, &C::SetMaxWidth),
       Prop("MaxHeight", &C::MaxHeight, &C::SetMaxHeight),
       Prop("MinTouchWidth", &C::MinTouchWidth, &C::SetMinTouchWidth),
       Prop("MinTouchHeight", &C::MinTouchHeight, &C::SetMinTouchHeight),
       Prop("IsQuickHitAreaEnabled", &C::IsQuickHitAreaEnabled, &C::SetIsQuickHitAreaEnabled),
       Prop("IncludeInLayout", &C::IncludeInLayout, &C::SetIncludeInLayout)});
  return t;
}

}  // namespace ui
