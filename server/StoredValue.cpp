#include "server/StoredValue.h"

#include <algorithm>

#include "platform/data/Encoding.h"

namespace server {

using base::BitVector;
using base::EDataType;

template <class T = Var>
static T ReadOne(const std::optional<Bytes>& bytes, int type) {
  if (!bytes) throw std::invalid_argument("a value is missing");
  BitVector::Reader in(*bytes);
  std::optional<T> value = in.Get<T>(type);
  if (!value) throw std::invalid_argument("a value is missing");
  return *value;
}

StoredValue::StoredValue(Types types, const std::optional<Bytes>& bytes) : fTypes(types) {
  if (types.kind < Types::SINGLE || types.kind > Types::HASH) throw std::invalid_argument("unknown kind");
  if (types.kind == Types::HASH && types.index == EDataType::STRING) fHash.emplace<HashOf<std::string>>();
  if (types.kind == Types::HASH && types.index == EDataType::DATE) fHash.emplace<HashOf<Date>>();
  if (!bytes) return;
  BitVector::Reader in(*bytes);
  if (types.kind == Types::SINGLE) fSingle = in.Get<Var>(types.value).value_or(Var());
  if (types.kind == Types::LIST) fList = in.GetList<Var>(types.value).value_or(fList);
  if (types.kind == Types::HASH)
    std::visit(
        [&]<class K>(HashOf<K>& hash) { hash = in.GetHash<K, Var>(types.index, types.value).value_or(hash); },
        fHash);
  if (in.BitsLeft() >= 32) throw std::invalid_argument("the stored value is of another type");
}

Bytes StoredValue::GetBytes() const {
  BitVector::Writer out;
  if (fTypes.kind == Types::SINGLE) out.Add(fSingle, fTypes.value);
  if (fTypes.kind == Types::LIST) out.AddList(fList, fTypes.value);
  if (fTypes.kind == Types::HASH)
    std::visit([&](const auto& hash) { out.AddHash(hash, fTypes.index, fTypes.value); }, fHash);
  return out.GetBytes();
}

StoredValue::Applied StoredValue::Apply(const Change& change) try {
  if (change.command == Change::SET) {
    if (!change.data) return {};
    *this = StoredValue(fTypes, change.data);
    return {true};
  }
  if (fTypes.kind == Types::SINGLE) return {ApplyToSingle(change)};
  if (fTypes.kind == Types::LIST) return {ApplyToList(change)};
  return std::visit([&](auto& hash) { return ApplyToHash(hash, change); }, fHash);
} catch (const std::logic_error&) {  // its data are damaged, or of another type
  return {};
}

bool StoredValue::ApplyToSingle(const Change& change) {
  const bool isWhole = fTypes.value == EDataType::INT || fTypes.value == EDataType::LONG;
  if (change.command != Change::ADD || !isWhole) return false;
  const auto wholeOf = [](const Var& value) {
    return IsNull(value) ? 0 : uint64_t(std::get<int64_t>(value));
  };
  const int64_t sum = int64_t(wholeOf(fSingle) + wholeOf(ReadOne(change.data, fTypes.value)));
  fSingle = fTypes.value == EDataType::INT ? int64_t(ToInt32(sum)) : sum;
  return true;
}

bool StoredValue::ApplyToList(const Change& change) {
  const size_t position = size_t(change.position);  // a negative one is beyond every end
  const auto at = fList.begin() + std::clamp(change.position, 0, int(fList.size()));
  switch (change.command) {
    case Change::ADD: fList.push_back(ReadOne(change.data, fTypes.value)); return true;
    case Change::ADD_TO_INDEX:
      if (position > fList.size()) return false;
      fList.insert(at, ReadOne(change.data, fTypes.value));
      return true;
    case Change::SET_TO_INDEX:
      if (position >= fList.size()) return false;
      *at = ReadOne(change.data, fTypes.value);
      return true;
    case Change::DELETE_INDEX:
      if (position >= fList.size()) return false;
      fList.erase(at);
      return true;
    case Change::DELETE_VALUE: std::erase(fList, ReadOne(change.data, fTypes.value)); return true;
  }
  return false;
}

template <class K>
StoredValue::Applied StoredValue::ApplyToHash(HashOf<K>& hash, const Change& change) {
  const bool isDeletion = change.command == Change::DELETE_INDEX;
  if (!isDeletion && change.command != Change::ADD_TO_INDEX && change.command != Change::SET_TO_INDEX)
    return {};
  if constexpr (std::is_same_v<K, int32_t>) {
    if (!change.key && change.command == Change::ADD_TO_INDEX && fTypes.index == EDataType::INT) {
      const int32_t largest = hash.empty() ? 0 : std::max(hash.rbegin()->first, 0);
      if (largest == INT32_MAX) return {};
      hash[largest + 1] = ReadOne(change.data, fTypes.value);
      return {true, largest + 1};
    }
  }
  const K key = ReadOne<K>(change.key, fTypes.index);
  if (isDeletion)
    hash.erase(key);
  else
    hash[key] = ReadOne(change.data, fTypes.value);
  return {true};
}

Var StoredValue::Shown() const {
  if (fTypes.kind == Types::SINGLE) return fSingle;
  if (fTypes.kind == Types::LIST) return Make<Vars>(fList);
  const Ref<Bag> members = Make<Bag>();
  std::visit(
      [&](const auto& hash) {
        for (const auto& [key, value] : hash) members->emplace_back(ToText(Var(key)), value);
      },
      fHash);
  return members;
}

Var StoredValue::ShownAt(const Bytes& key) const try {
  return std::visit(
      [&]<class K>(const HashOf<K>& hash) {
        const auto found = hash.find(ReadOne<K>(key, fTypes.index));
        return found == hash.end() ? Var() : found->second;
      },
      fHash);
} catch (const std::logic_error&) {
  return nullptr;
}

static Var OfType(const Var& shown, int type) {
  if (IsNull(shown)) return nullptr;
  switch (type) {
    case EDataType::BIT: return Truthy(shown);
    case EDataType::DATE: return Date{int64_t(ToNumber(shown))};
    case EDataType::STRING: return ToText(shown);
    case EDataType::BYTEARRAY:
      if (std::holds_alternative<Bytes>(shown)) return shown;
      return ToVar(platform::FromBase64(ToText(shown)));
  }
  return int64_t(ToNumber(shown));
}

StoredValue StoredValue::FromShown(Types types, const Var& shown) {
  StoredValue value(types, {});
  if (types.kind == Types::SINGLE) value.fSingle = OfType(shown, types.value);
  if (const auto* list = std::get_if<Ref<Vars>>(&shown))
    for (const Var& item : **list) value.fList.push_back(OfType(item, types.value));
  if (const auto* members = std::get_if<Ref<Bag>>(&shown))
    for (const auto& [key, item] : **members)
      std::visit(
          [&, &key = key, &item = item]<class K>(HashOf<K>& hash) {
            hash[FromVar<K>()(OfType(key, types.index))] = OfType(item, types.value);
          },
          value.fHash);
  return value;
}

}  // namespace server
