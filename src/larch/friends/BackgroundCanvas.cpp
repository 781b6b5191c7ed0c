#include "larch/friends/BackgroundCanvas.h"

#include "base/text/Strings.h"
#include "core/SystemCore.h"
#include "larch/friends/Backgrounds.h"
#include "larch/player/IScreens.h"
#include "platform/data/Bitmap.h"
#include "platform/display/Filter.h"
#include "platform/display/RenderTexture.h"
#include "platform/display/Touch.h"

namespace larch {

using assets::DynamicSprite;
using core::SystemCore;
using platform::DisplayObject;
using platform::TouchPhase;

constexpr int kFrames = 16;  // all around

// ---- A pet

class BackgroundCanvas::Item : public DynamicSprite {
 public:
  Item(Ref<PlayerUnit> pet, const std::string& url, const std::string& frame)
      : DynamicSprite(url, frame,
                      {.Priority = 9,
                       .CachePolicy = assets::CachePolicy::VOLATILE,
                       .ClipPolicy = assets::ClipPolicy::NO_CLIPPING,
                       .HitTestPolicy = assets::HitTestPolicy::SAMPLING}),
        Pet(std::move(pet)) {}

  const Ref<PlayerUnit> Pet;
  platform::Point Grip;  // where in the picture a finger holds it

  void Glow(uint32_t rgb) { setFilter(rgb ? Make<platform::GlowFilter>(rgb, 4, 1, 0.5) : nullptr); }
  void Flip() {
    setScaleX(-scaleX());
    DoOnRender();
  }

 protected:
  void DoOnRender() override { setPivotX(scaleX() < 0 ? texture()->width() : 0); }  // it stays in its place
};

// ---- The pets that are there

void BackgroundCanvas::Construct() {
  platform::Sprite::Construct();
  addChild(fBackground = Make<DynamicSprite>());
  Keep(fBackground->onTouch.add([this](const platform::TouchEvent& event) {
    if (event.touchOn(*fBackground, TouchPhase::ENDED)) return Select(nullptr);
    Hover(nullptr);
  }));
}

void BackgroundCanvas::AddItem(const Ref<PlayerUnit>& pet, const std::string& url, const std::string& frame) {
  if (ItemsCount() >= Backgrounds::PetSlots()) {
    if (const Ref<UniverseObject> hut = Backgrounds::PhotoHutRef()) Screens().ShowUpgradePopup(hut);
    return;
  }
  const Ref<Item> item = Make<Item>(pet, url, frame);
  item->Keep(item->onTouch.add(
      [this, item = item.get()](const platform::TouchEvent& event) { Hear(*item, event); }));
  if (SystemCore::IsMobile()) item->setY(SystemCore::Scaled(-40));
  addChild(item);
  Sort();
  OnItemsChanged.dispatch();
}

void BackgroundCanvas::Remove() {
  if (!fSelected) return;
  const Ref<Item> gone = fSelected;
  Select(nullptr);
  if (fHovered == gone) fHovered = nullptr;
  removeChild(gone, true);
  OnItemsChanged.dispatch();
}

void BackgroundCanvas::Sort() {
  std::vector<Ref<DisplayObject>> items(children().begin() + 1, children().end());
  std::stable_sort(items.begin(), items.end(), [](const auto& a, const auto& b) { return a->y() < b->y(); });
  for (size_t i = 0; i < items.size(); ++i) setChildIndex(items[i], int(i) + 1);
}

// ---- The pet that the player means

void BackgroundCanvas::Hear(Item& item, const platform::TouchEvent& event) {
  const platform::Touch* touch = event.touchOn(item);
  if (!touch) return;
  const platform::Point at = touch->position(*this);
  if (touch->phase == TouchPhase::HOVER) Hover(RefTo(&item));
  if (touch->phase == TouchPhase::BEGAN) {
    Select(RefTo(&item));
    item.Grip = {at.x - item.x(), at.y - item.y()};
  }
  if (touch->phase != TouchPhase::MOVED) return;
  item.setX(at.x - item.Grip.x);
  item.setY(at.y - item.Grip.y);
  Sort();
}

void BackgroundCanvas::Select(const Ref<Item>& item) { Mark(fSelected, item); }
void BackgroundCanvas::Hover(const Ref<Item>& item) { Mark(fHovered, item); }
void BackgroundCanvas::Mark(Ref<Item>& one, const Ref<Item>& item) {
  const Ref<Item> former = std::exchange(one, item);
  for (const Ref<Item>& changed : {former, item})
    if (changed) changed->Glow(changed == fSelected ? 0xFFFF00 : changed == fHovered ? 0xFFFFFF : 0);
}

BackgroundCanvas::Item* BackgroundCanvas::Chosen() {
  if (!fSelected && ItemsCount() > 0) Select(As<Item>(getChildAt(1)));
  return fSelected.get();
}

// ---- What is done with them

void BackgroundCanvas::Zoom(double factor) {
  Item* item = Chosen();
  if (!item || (factor > 1 ? item->scaleY() >= 1.6 : item->scaleY() <= 0.4)) return;
  item->setScaleX(item->scaleX() * factor);
  item->setScaleY(item->scaleY() * factor);
}
void BackgroundCanvas::Flip() {
  if (Item* item = Chosen()) item->Flip();
}
void BackgroundCanvas::Turn(int frames) {
  Item* item = Chosen();
  if (!item) return;
  const int frame = (LeadingInt(item->AtlasId().value_or("")) + frames + kFrames) % kFrames;
  item->Set(DynamicSprite::SAME_URL, base::Strings::Format("{0:0000}", frame));
}
void BackgroundCanvas::SetSelectedPose(int view) {
  if (Item* item = Chosen()) item->Set(item->Pet->GetGfxUrl(view, Unit::SIZE_256x256));
}

// ---- The photo

Ref<platform::Bitmap> BackgroundCanvas::GetImage() {
  Select(nullptr);
  Hover(nullptr);
  const auto photo = Make<platform::RenderTexture>(SystemCore::Scaled(WIDTH), SystemCore::Scaled(HEIGHT),
                                                   SystemCore::ViewPortScale());
  for (const Ref<DisplayObject>& child : children()) photo->draw(*child);
  const Ref<platform::Bitmap> picture = photo->picture();
  photo->dispose();
  return picture;
}

}  // namespace larch
