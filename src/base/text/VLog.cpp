#include "base/text/VLog.h"

#include "platform/display/Quad.h"
#include "platform/native/TextField.h"

namespace base {

using namespace platform;

constexpr Literal kFont = "Courier New";
constexpr int kKeyL = 76, kKeyS = 83;

template <class T, class... Args>
static Ref<T> Add(Container& view, const Rect& place, Args&&... args) {
  const Ref<T> object = Make<T>(std::forward<Args>(args)...);
  object->setX(place.x);
  object->setY(place.y);
  object->setWidth(place.width);
  object->setHeight(place.height);
  view.addChild(object);
  return object;
}

Connection VLog::OpenWithKeys(Sender send) {
  return NativeStage::Current()->onKeyUp.add([send, last = Weak<VLog>()](KeyEvent& key) mutable {
    if (!key.ctrl || !key.shift || (key.code != kKeyL && key.code != kKeyS)) return;
    if (const Ref<VLog> open = last.lock(); open && open->parent()) return open->removeFromParent(true);
    const Ref<VLog> view = Make<VLog>(send);
    NativeStage::Current()->addChild(view);
    last = view;
  });
}

void VLog::Construct() {
  const double width = NativeStage::Current()->width(), height = NativeStage::Current()->height();
  Add<Quad>(*this, {20, 20, width - 40, height - 40}, 1, 1)->setAlpha(0.3);

  const auto log = Add<TextField>(*this, {20, 40, width - 40, height - 60});
  log->setFormat({kFont, 12});
  for (const LogEntry& entry : Log::Entries()) fMarkup += entry.HtmlMessage() + "\n";
  log->setMarkup(fMarkup);
  fRefresh = fNews.onTick.add([this, log] { log->setMarkup(fMarkup); });
  Keep(Log::OnAdded().add([this](const LogEntry& entry) {
    fMarkup += entry.HtmlMessage() + "\n";
    if (!fNews.isRunning()) fNews.restart(15);  // a long log takes a while to lay out
  }));

  fButton = Add<TextField>(*this, {width - 82, 22, 60, 22});
  fButton->setFormat({.font = kFont, .size = 14, .colour = 0xFFFF00, .isBold = true, .align = "center"});
  fButton->setBackground(0x000000);
  OfferToSend();
}

void VLog::OfferToSend() {
  fButton->setText("Send");
  fOnClick = fButton->onClick.addOnce(WhileAlive(this, [this] {
    fSend(Log::AllAsText(), WhileAlive(this, [this](bool isSent) {
            if (!isSent) return OfferToSend();
            fButton->setText("OK");
            fOnClick = fButton->onClick.add(WhileAlive(this, [this] { removeFromParent(true); }));
          }));
  }));
}

}  // namespace base
