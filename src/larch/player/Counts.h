// How many there are of each thing, in the store. A count changes when the store has answered; what is added
// meanwhile builds on all that is still under way, so nothing is lost.
//
//   Counts<std::string> items{AnvilHash<std::string, int32_t>::GetInstance(18)};
//   items.Add("00121", 1);
#pragma once

#include <algorithm>

#include "anvil/AnvilHash.h"

namespace larch {

using namespace util;

template <class Key>
class Counts {
 public:
  using Hash = anvil::AnvilHash<Key, int32_t>;

  explicit Counts(Ref<Hash> hash)
      : fHash(std::move(hash)),
        fAnswers(fHash->OnSync.addFirst([this](auto&, const anvil::AnvilCommand& answered) {
          std::erase_if(fUnderWay, [&](const Addition& each) {
            const Ref<anvil::AnvilCommand> command = each.command.lock();
            return !command || command.get() == &answered;
          });
        })) {}
  Counts(const Counts&) = delete;

  int Get(const Key& key) const {
    const int32_t* count = fHash->Find(key);
    return count ? *count : 0;
  }
  int Expected(const Key& key, int more = 0) const {  // with what is under way
    int64_t sum = int64_t(Get(key)) + more;
    for (const Addition& each : fUnderWay)
      if (each.key == key && !each.command.expired()) sum += each.amount;
    return int32_t(std::clamp<int64_t>(sum, INT32_MIN, INT32_MAX));
  }
  Ref<anvil::AnvilCommand> Add(const Key& key, int amount, const anvil::Change& change = {}) {
    const Ref<anvil::AnvilCommand> command = fHash->AddOrUpdate(key, Expected(key, amount), change);
    fUnderWay.push_back({key, amount, command});
    return command;
  }

 private:
  struct Addition {
    Key key;
    int amount;
    Weak<anvil::AnvilCommand> command;
  };
  Ref<Hash> fHash;
  std::vector<Addition> fUnderWay;
  Connection fAnswers;
};

}  // namespace larch
