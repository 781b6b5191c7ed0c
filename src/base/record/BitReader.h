// Reads what a BitWriter wrote. Nothing in the bytes is trusted: a value that would reach past their end
// throws std::out_of_range, before any memory is taken for it.
//
//   BitVector::Reader in(bytes);              // the bytes must outlive it
//   const int kind = in.GetInt(10).value_or(0);
#pragma once

#include <map>
#include <optional>

#include "base/record/BitStream.h"
#include "base/record/EDataType.h"

namespace base {

template <class Format>
class BitReader {
 public:
  explicit BitReader(std::string_view bytes) : fBits(bytes, Format::kUnit) {}
  explicit BitReader(const Bytes& bytes) : BitReader(bytes.Text()) {}

  BitReader(const BitSource& bits) : fBits(bits) {}

  // Nothing where the record says that there is no value.
  std::optional<bool> GetBool() {
    const std::optional<uint64_t> value = GetValue(1);
    return value ? std::optional(*value == 1) : std::nullopt;
  }
  std::optional<int32_t> GetInt(int bits = 32) {
    const std::optional<uint64_t> value = GetValue(bits + 1);
    if (!value) return std::nullopt;
    const uint32_t magnitude = uint32_t(*value) & 0xFFFFFFFFu >> (32 - bits);
    return int32_t(*value >> bits ? magnitude : 0 - magnitude);
  }
  std::optional<int32_t> GetShort() { return GetInt(16); }
  std::optional<int32_t> GetByte() { return GetInt(8); }
  std::optional<int64_t> GetLong() {
    const std::optional<uint64_t> high = GetValue(33, 32);
    if (!high) return std::nullopt;
    const uint64_t magnitude = *high << 32 | fBits.Take(32);
    return int64_t(*high >> 32 ? magnitude : 0 - magnitude);
  }
  std::optional<Date> GetDate() {
    const std::optional<int64_t> ms = GetLong();
    if (!ms && !Format::kNullIsWide) return std::nullopt;
    return Date{ms.value_or(0)};  // the older format has no missing dates
  }
  std::optional<double> GetDouble();
  std::optional<std::string> GetString();
  std::optional<Bytes> GetByteArray();    // an empty one counts as none
  std::optional<BitReader> GetRecord() {  // the same, to be read in place
    const std::optional<uint64_t> length = GetValue(32);
    if (!length || length == 4u) return std::nullopt;
    return BitReader(fBits.TakeSource(std::max(int32_t(*length) - int64_t(4), int64_t(0)), Format::kUnit));
  }

  // A value whose type is named by a code; T may be Var. In a list of any other T a value that isn't there
  // reads as T().
  template <class T>
  std::optional<T> Get(int dataType) {
    if constexpr (std::is_same_v<T, Var>) return GetVar(dataType);
    EDataType::Expect<T>(dataType);
    if constexpr (std::is_same_v<T, bool>) return GetBool();
    if constexpr (std::is_same_v<T, int32_t>) return GetInt(EDataType::GetLen(dataType));
    if constexpr (std::is_same_v<T, int64_t>) return GetLong();
    if constexpr (std::is_same_v<T, Date>) return GetDate();
    if constexpr (std::is_same_v<T, std::string>) return GetString();
    if constexpr (std::is_same_v<T, Bytes>) return GetByteArray();
  }

  template <class T>
  std::optional<std::vector<T>> GetList(int dataType = EDataType::Of<T>()) {
    const std::optional<int32_t> count = GetCount();
    if (!count) return std::nullopt;
    std::vector<T> list;
    list.reserve(size_t(std::min<int64_t>(*count, BitsLeft() / 8)));
    for (int i = 0; i < *count; ++i) list.push_back(Get<T>(dataType).value_or(T()));
    return list;
  }
  template <class K, class V>
  std::optional<std::map<K, V>> GetHash(int indexDataType = EDataType::Of<K>(),
                                        int valueDataType = EDataType::Of<V>()) {
    const std::optional<int32_t> count = GetCount();
    if (!count) return std::nullopt;
    std::map<K, V> hash;
    for (int i = 0; i < *count; ++i) {
      K key = Get<K>(indexDataType).value_or(K());
      hash.insert_or_assign(std::move(key), Get<V>(valueDataType).value_or(V()));
    }
    return hash;
  }

  uint32_t GetBits(int bits) { return uint32_t(fBits.Take(bits)); }  // neither flag nor sign

  int64_t Position() const { return fBits.Position(); }
  Bytes BytesFrom(int64_t position) const { return fBits.BytesFrom(position); }  // all up to the end
  int64_t BitsLeft() const { return fBits.Left(); }
  void Require(int64_t values) const { fBits.Require(values, 1); }  // throws unless so many may follow

 private:
  // A flag and the bits behind it. Where the format leaves room for a value that isn't there, that room has
  // `more` bits beyond them.
  std::optional<uint64_t> GetValue(int bits, int more = 0) {
    const uint64_t value = fBits.Peek(bits + 1);
    const bool isNull = value >> bits;
    fBits.Skip(!isNull ? bits + 1 : Format::kNullIsWide ? bits + 1 + more : 1);
    return isNull ? std::nullopt : std::optional(value);
  }
  Var GetVar(int dataType);
  std::optional<int32_t> GetCount();  // of items that may all be there

  BitSource fBits;
};

}  // namespace base
