// What has become invalid, by name, and one callback a moment after the first of it. The callback clears
// what it has dealt with.
#pragma once

#include <functional>
#include <set>
#include <string>

#include "platform/Timer.h"

namespace base {

class ValidationList {
 public:
  explicit ValidationList(int delayMs = 15, std::function<void()> callback = nullptr,
                          bool isAllInvalid = false);
  void dispose();  // no callback from now on

  void Invalidate(const std::string& item);
  void InvalidateAll();  // calls back at once
  void Validate(const std::string& item) { fItems.erase(item); }
  void ValidateAll();

  bool IsInvalid(const std::string& item) const { return fIsAllInvalid || fItems.contains(item); }
  bool IsValid(const std::string& item) const { return !IsInvalid(item); }
  bool IsValid() const { return !fIsAllInvalid; }

 private:
  void Call() const;

  const int fDelay;
  std::function<void()> fCallback;
  bool fIsAllInvalid;
  std::set<std::string> fItems;
  platform::Timer fTimer;
  util::Connection fOnTick;
};

}  // namespace base
