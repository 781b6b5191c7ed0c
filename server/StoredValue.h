// One stored value in the form in which the store's commands change it: a single value, a list or a hash.
#pragma once

#include <variant>

#include "base/record/BitVector.h"

namespace server {

using namespace util;

struct Types {
  static constexpr int SINGLE = 1, LIST = 2, HASH = 3;
  int kind = 0, value = 0, index = 0;  // 0: not known

  friend bool operator==(const Types&, const Types&) = default;
};

struct Change {
  static constexpr int GET = 0, ADD = 1, ADD_TO_INDEX = 2, SET = 3, SET_TO_INDEX = 4, DELETE_INDEX = 5,
                       DELETE_VALUE = 6;
  int command = GET;
  std::optional<Bytes> data;  // the whole value for SET, one item or a difference for the others
  int position = -1;          // in a list
  std::optional<Bytes> key;   // in a hash; without one the store chooses
};

class StoredValue {
 public:
  static Bytes None() { return {0x80, 0, 0, 0}; }  // what is there when nothing is stored

  // Throws when the bytes hold another kind of value.
  StoredValue(Types types, const std::optional<Bytes>& bytes);

  // Whether the change was possible; otherwise nothing happened.
  struct Applied {
    bool isDone = false;
    int chosenKey = -1;  // where the store chose one
  };
  Applied Apply(const Change& change);

  Bytes GetBytes() const;  // without a value: no value, an empty list or an empty hash

  // For people: a value, a list, or members named by their keys.
  Var Shown() const;
  Var ShownAt(const Bytes& key) const;  // an item of a hash
  static StoredValue FromShown(Types types, const Var& value);

 private:
  template <class K>
  using HashOf = std::map<K, Var>;

  bool ApplyToSingle(const Change& change);
  bool ApplyToList(const Change& change);
  template <class K>
  Applied ApplyToHash(HashOf<K>& hash, const Change& change);

  Types fTypes;
  Var fSingle;
  std::vector<Var> fList;
  std::variant<HashOf<int32_t>, HashOf<Date>, HashOf<std::string>> fHash;
};

}  // namespace server
