// Remembers values for a while.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/Runtime.h"

namespace base {

template <class T>
class TimeCache {
 public:
  explicit TimeCache(double seconds = 1) : fMs(util::ToInt32(seconds * 1000)) {}

  void Set(const std::string& id, T data) { fItems.insert_or_assign(id, Item{std::move(data), Now() + fMs}); }
  std::optional<T> Get(const std::string& id) const {  // none when missing or too old
    const auto found = fItems.find(id);
    if (found == fItems.end() || Now() > found->second.until) return std::nullopt;
    return found->second.data;
  }
  void Delete(const std::string& id) { fItems.erase(id); }

  // Both give whether the id is known.
  bool Expire(const std::string& id) { return SetUntil(id, -1); }
  bool ResetItem(const std::string& id) { return SetUntil(id, Now() + fMs); }  // as fresh as when set

 private:
  struct Item {
    T data;
    int64_t until;
  };
  static int64_t Now() { return platform::Runtime::Current().counterMs(); }
  bool SetUntil(const std::string& id, int64_t until) {
    const auto found = fItems.find(id);
    if (found == fItems.end()) return false;
    found->second.until = until;
    return true;
  }

  const int64_t fMs;
  std::map<std::string, Item> fItems;
};

}  // namespace base
