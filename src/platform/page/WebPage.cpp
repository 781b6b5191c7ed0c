#include "platform/page/WebPage.h"

#include "platform/Device.h"

namespace platform {

Var WebPage::call(const std::string& name, const Vars& arguments) {
  if (!available()) return nullptr;
  struct Call {
    int& count;
    explicit Call(int& c) : count(c) { ++count; }
    ~Call() { --count; }
  } underWay(fCalls);
  return fHost->call(name, arguments);
}

void WebPage::addCallback(const std::string& name, Callback callback) {
  if (!available()) return;
  fCallbacks[name] = std::move(callback);
  fHost->expose(name);
}

std::optional<std::string> WebPage::parameter(std::string_view name) const {
  if (!available()) return std::nullopt;
  const Bag parameters = fHost->parameters();
  const Var* value = Find(parameters, name);
  return value ? std::optional(ToText(*value)) : std::nullopt;
}

void WebPage::openUrl(const std::string& url, const std::string& window) {
  if (available()) return fHost->openUrl(url, window);
  const bool isOfTheWeb = url.starts_with("https://") || url.starts_with("http://");  // not a file or program
  if (!isOfTheWeb || !Device::Current().openUrl(url))
    Log::Warn("Could not open " + url.substr(0, url.find('?')));
}

Var WebPage::receive(const std::string& name, const Vars& arguments) {
  if (fCalls > 0) {
    Runtime::Current().post([this, name, arguments] { receive(name, arguments); });
    return nullptr;
  }
  const auto found = fCallbacks.find(name);
  if (found == fCallbacks.end()) return nullptr;
  const Callback callback = found->second;  // it may replace itself
  Var result;
  Runtime::Current().deliver([&] { result = callback(arguments); });
  return result;
}

}  // namespace platform
