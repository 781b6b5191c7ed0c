#include "platform/display/DisplayObject.h"

#include "platform/display/Filter.h"
#include "platform/display/Stage.h"

namespace platform {

DisplayObject::~DisplayObject() = default;

double DisplayObject::width() const { return bounds().width; }
double DisplayObject::height() const { return bounds().height; }
void DisplayObject::setWidth(double value) {
  const double former = std::exchange(fScaleX, 1);
  const double natural = DisplayObject::width();
  fScaleX = former;
  setScaleX(natural != 0 ? value / natural : 1);
}
void DisplayObject::setHeight(double value) {
  const double former = std::exchange(fScaleY, 1);
  const double natural = DisplayObject::height();
  fScaleY = former;
  setScaleY(natural != 0 ? value / natural : 1);
}

void DisplayObject::setAlpha(double value) {
  const float alpha = float(std::clamp(value, 0.0, 1.0));
  if (fAlpha != alpha) Changed();
  fAlpha = alpha;
}

void DisplayObject::setVisible(bool value) {
  if (fVisible != value) Changed();
  fVisible = value;
}

void DisplayObject::setBlendMode(BlendMode value) {
  if (fBlendMode != value) Changed();
  fBlendMode = value;
}

void DisplayObject::setFilter(Ref<Filter> value) {
  if (filter() == value) return;
  ChangeRare().keptByFilter = nullptr;
  ChangeRare().filter = std::move(value);
  Changed();
}

Ref<Container> DisplayObject::parent() const { return fParent ? RefTo(fParent) : nullptr; }

Ref<DisplayObject> DisplayObject::root() const {
  const DisplayObject* top = this;
  while (top->fParent) top = top->fParent;
  return RefTo(const_cast<DisplayObject*>(top));
}

Ref<Stage> DisplayObject::stage() const { return fStage ? RefTo(fStage) : nullptr; }

void DisplayObject::removeFromParent(bool dispose) {
  if (fParent)
    RefTo(fParent)->removeChild(RefTo(this), dispose);
  else if (dispose)
    this->dispose();
}

Matrix DisplayObject::TurnedMatrix() const {
  const double ofX = fRotation + skewY(), ofY = fRotation + skewX();
  Matrix m{fScaleX * std::cos(ofX), fScaleX * std::sin(ofX), -fScaleY * std::sin(ofY),
           fScaleY * std::cos(ofY)};
  m.tx = fX - fPivotX * m.a - fPivotY * m.c;
  m.ty = fY - fPivotX * m.b - fPivotY * m.d;
  return m;
}

const DisplayObject::RareFields& DisplayObject::Rare() const {
  static const RareFields none;
  return fRare ? *fRare : none;
}

DisplayObject::RareFields& DisplayObject::ChangeRare() {
  if (!fRare) fRare = std::make_unique<RareFields>();
  return *fRare;
}

static Matrix ToTop(const DisplayObject* object, const DisplayObject* stopAt, bool& hasStopped) {
  Matrix all;
  for (Ref<Container> next; object != stopAt; object = next.get()) {
    next = object->parent();
    if (!next) return all;
    all = all * object->matrix();
  }
  hasStopped = true;
  return all;
}

Matrix DisplayObject::getMatrix(const DisplayObject* space) const {
  bool isAncestor = false;
  const Matrix own = ToTop(this, space, isAncestor);
  if (isAncestor || !space) return own;
  return own * ToTop(space, nullptr, isAncestor).inverted();
}

Rect DisplayObject::getBounds(const DisplayObject* space) const {
  return getMatrix(space).boundsOf(ownBounds());
}

Rect DisplayObject::bounds() const {
  return fParent ? getBounds(fParent) : matrix().boundsOf(getBounds(this));
}

Point DisplayObject::localToGlobal(const Point& local) const { return getMatrix(nullptr).apply(local); }
Point DisplayObject::globalToLocal(const Point& global) const {
  return getMatrix(nullptr).inverted().apply(global);
}

Ref<DisplayObject> DisplayObject::hitTest(const Point& local, bool forTouch) {
  if (forTouch && !(visible() && touchable())) return nullptr;
  return ownBounds().contains(local) ? RefTo(this) : nullptr;
}

void DisplayObject::DoDispose() {
  removeFromParent();
  onAdded.removeAll();
  onAddedToStage.removeAll();
  onRemovedFromStage.removeAll();
  onTouch.removeAll();
  setFilter(nullptr);
}

const Properties& DisplayObject::Table() const {
  using D = DisplayObject;
  static const Properties t =
      Extend(Object::Table(),
             {Prop("x", &D::x, &D::setX), Prop("y", &D::y, &D::setY), Prop("width", &D::width, &D::setWidth),
              Prop("height", &D::height, &D::setHeight), Prop("pivotX", &D::pivotX, &D::setPivotX),
              Prop("pivotY", &D::pivotY, &D::setPivotY), Prop("scaleX", &D::scaleX, &D::setScaleX),
              Prop("scaleY", &D::scaleY, &D::setScaleY), Prop("rotation", &D::rotation, &D::setRotation),
              Prop("alpha", &D::alpha, &D::setAlpha), Prop("visible", &D::visible, &D::setVisible),
              Prop("touchable", &D::touchable, &D::setTouchable), Prop("name", &D::name, &D::setName),
              Prop("useHandCursor", &D::useHandCursor, &D::setUseHandCursor),
              Prop("HelperId", &Object::HelperId, &Object::SetHelperId)});
  return t;
}

}  // namespace platform
