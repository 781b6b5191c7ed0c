// The log on the screen, above everything else: all entries in their colours, new ones as they come, and a
// button that sends them to the server. Ctrl+Shift+L or S opens and closes it.
#pragma once

#include "platform/Timer.h"
#include "platform/native/TextField.h"

namespace base {

using namespace util;

class VLog : public platform::Container {
 public:
  // Sends a report and then says whether it arrived.
  using Sender = std::function<void(const std::string& text, std::function<void(bool isSent)> whenDone)>;

  static Connection OpenWithKeys(Sender send);  // as long as the connection is held

  explicit VLog(Sender send) : fSend(std::move(send)) {}
  void Construct() override;

 private:
  void OfferToSend();

  const Sender fSend;
  std::string fMarkup;
  Ref<platform::TextField> fButton;
  platform::Timer fNews{15, 1};
  Connection fOnClick, fRefresh;
};

}  // namespace base
