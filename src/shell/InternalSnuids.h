// Who develops the game plays it as one of these: testers by a name, and who they are in each network.
#pragma once

#include "util/util.h"

namespace shell {

using namespace util;

class InternalSnuids {
 public:
  static void Add(const std::string& tester, int networkId, const std::string& uid) {
    All()[tester].insert_or_assign(networkId, uid);
  }
  // Who isn't known is taken for an id; none for a tester who isn't in that network.
  static std::optional<std::string> Get(const std::string& tester, int networkId) {
    const auto known = All().find(tester);
    if (known == All().end()) return tester;
    const auto uid = known->second.find(networkId);
    return uid == known->second.end() ? std::nullopt : std::optional(uid->second);
  }

 private:
  struct Testers : std::map<std::string, std::map<int, std::string>> {};
  static Testers& All() { return Context::Of<Testers>(); }
};

}  // namespace shell
