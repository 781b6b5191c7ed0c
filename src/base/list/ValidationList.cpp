#include "base/list/ValidationList.h"

namespace base {

ValidationList::ValidationList(int delayMs, std::function<void()> callback, bool isAllInvalid)
    : fDelay(delayMs), fCallback(std::move(callback)), fIsAllInvalid(isAllInvalid), fTimer(delayMs, 1) {
  fOnTick = fTimer.onTick.add([this] { Call(); });
  if (isAllInvalid) fTimer.start();
}

void ValidationList::dispose() {
  fTimer.stop();
  fCallback = nullptr;
  ValidateAll();
}

void ValidationList::Invalidate(const std::string& item) {
  fItems.insert(item);
  if (!fTimer.isRunning()) fTimer.restart(fDelay);
}

void ValidationList::InvalidateAll() {
  fIsAllInvalid = true;
  Call();
}

void ValidationList::ValidateAll() {
  fIsAllInvalid = false;
  fItems.clear();
}

void ValidationList::Call() const {
  const std::function<void()> callback = fCallback;  // it may end this list
  if (callback) callback();
}

}  // namespace base
