/*
 * Sets the text field up as a small framed box whose click hands over the full address, not the
 * shown host.
 */
#include "platform/native/PageView.h"

#include "platform/page/WebPage.h"

namespace platform {

// "offers.example" of "https://offers.example/wall?user=7": the rest says who plays.
static std::string HostOf(const std::string& url) {
  const size_t scheme = url.find("://");
  const size_t from = scheme == std::string::npos ? 0 : scheme + 3;
  return url.substr(from, url.find_first_of("/?#", from) - from);
}

void PageView::Construct() {
  TextField::Construct();
  setWidth(240);
  setHeight(24);
  setBackground(0xFFFFFF);
  setOutline(0x808080);
  setText(HostOf(fUrl));
  Keep(onClick.add([this] { WebPage::Current().openUrl(fUrl, "_blank"); }));
}

}  // namespace platform
