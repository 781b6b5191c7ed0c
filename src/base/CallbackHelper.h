// Callbacks that wait under an id and are called together.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace base {

template <class... Args>
class CallbackHelper {
 public:
  using Callback = std::function<void(Args...)>;

  // With a key, a callback stands only once under its id, however often it is registered.
  void Register(const std::string& id, Callback callback, const std::string& key = "") {
    std::vector<Entry>& entries = fCallbacks[id];
    for (const Entry& entry : entries)
      if (!key.empty() && entry.key == key) return;
    entries.push_back({key, std::move(callback)});
  }
  void RemoveCallback(const std::string& id, const std::string& key) {
    const auto found = fCallbacks.find(id);
    if (found != fCallbacks.end()) std::erase_if(found->second, [&](const Entry& e) { return e.key == key; });
  }
  void DisposeTarget(const std::string& id) { fCallbacks.erase(id); }

  void Dispatch(const std::string& id, const Args&... args) const {
    const auto found = fCallbacks.find(id);
    if (found == fCallbacks.end()) return;
    for (const Entry& entry : std::vector(found->second)) entry.callback(args...);
  }
  // Forgets them first, so those that are registered meanwhile wait for the next time.
  void DispatchAndDispose(const std::string& id, const Args&... args) {
    const auto taken = fCallbacks.extract(id);
    if (taken.empty()) return;
    for (const Entry& entry : taken.mapped()) entry.callback(args...);
  }

 private:
  struct Entry {
    std::string key;
    Callback callback;
  };
  std::map<std::string, std::vector<Entry>> fCallbacks;
};

}  // namespace base
