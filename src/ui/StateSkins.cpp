/*
 * Turns the values that StateValues picks into display objects. UpdateValue() gets the value for
 * the state and passes it to SkinOf(), which asks a handler for the value's class or else the
 * Show() overloads. These reuse the present object if its kind fits, and make a new one otherwise.
 */
#include "ui/StateSkins.h"

#include "platform/display/Image.h"
#include "ui/image/NineSliceImage.h"
#include "ui/image/ThreeSliceImage.h"

namespace ui {

using platform::Image, platform::Quad;

static Ref<DisplayObject> Show(const Ref<Texture>& texture, const Ref<DisplayObject>& present) {
  const Ref<Image> image = As<Image>(present);
  if (!image) return Make<Image>(texture);
  image->setTexture(texture);
  // The image still has the size for its former texture, or one that the control gave it.
  image->readjustSize();
  return image;
}

template <class SliceImage, class Textures>
static Ref<DisplayObject> ShowSlices(const Ref<Textures>& textures, const Ref<DisplayObject>& present) {
  const Ref<SliceImage> image = As<SliceImage>(present);
  if (!image) return Make<SliceImage>(textures);
  image->setTextures(textures);
  image->readjustSize();
  return image;
}

static Ref<DisplayObject> Show(uint32_t colour, const Ref<DisplayObject>& present) {
  Ref<Quad> quad = As<Quad>(present);
  // An Image can pass for a Quad too, but a plain colour needs one without a texture, so it isn't
  // reused.
  if (!quad || As<Image>(quad)) quad = Make<Quad>(100, 100);
  quad->setColour(colour);
  return quad;
}

static Ref<DisplayObject> Show(const Var& value, const Ref<DisplayObject>& present) {
  if (const auto texture = As<Texture>(value)) return Show(texture, present);
  if (const auto slices = As<NineSliceTextures>(value)) return ShowSlices<NineSliceImage>(slices, present);
  if (const auto slices = As<ThreeSliceTextures>(value)) return ShowSlices<ThreeSliceImage>(slices, present);
  // Of the plain values only an integer is a colour; others give null, which the callers turn into
  // an exception.
  if (const int64_t* colour = std::get_if<int64_t>(&value)) return Show(uint32_t(*colour), present);
  return nullptr;
}

static std::type_index ClassOf(const Var& value) {
  // Objects go by their actual class, plain values by the type that the variant holds, so a
  // handler for a base class isn't found for a derived one.
  if (const auto object = As<Object>(value)) return TypeOf(*object);
  return std::visit([](const auto& plain) { return std::type_index(typeid(plain)); },
                    static_cast<const Var::variant&>(value));
}

Ref<DisplayObject> StateSkins::SkinOf(const Var& value, const Ref<DisplayObject>& present) const {
  const auto own = fHandlers.find(ClassOf(value));
  // A handler's answer is final: its null doesn't fall back to the usual way.
  return own == fHandlers.end() ? Show(value, present) : own->second(value, present);
}

void StateSkins::SetValueForState(const Var& value, const std::string& state, bool isSelected) {
  // Makes a skin on trial and drops it, so that an unusable value fails here and not at a later
  // change of state.
  if (!SkinOf(value, nullptr)) throw std::invalid_argument("No skin can be made of " + ToText(value));
  StateValues::SetValueForState(value, state, isSelected);
}

Var StateSkins::UpdateValue(const UIControl& target, const std::string& state, const Var& present) {
  const Var value = StateValues::UpdateValue(target, state);
  if (!Truthy(value)) return nullptr;
  const Ref<DisplayObject> skin = SkinOf(value, As<DisplayObject>(present));
  // Still possible, because the default values are plain fields that no trial has checked, and
  // handlers can change in between.
  if (!skin) throw std::invalid_argument("Invalid value: " + ToText(value));
  // Done for reused objects as well, after their size was readjusted, so a size among the
  // properties holds.
  SetProperties(*skin, DisplayObjectProperties);
  return Ref<Object>(skin);
}

}  // namespace ui
