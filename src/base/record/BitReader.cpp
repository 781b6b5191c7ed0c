#include "base/record/BitReader.h"

#include "base/record/BitVector.h"
#include "platform/data/Encoding.h"

namespace base {

template <class Format>
std::optional<std::string> BitReader<Format>::GetString() {
  const std::optional<uint64_t> field = GetValue(24);
  if (!field) return std::nullopt;
  const int64_t length = std::max<int64_t>(int64_t(*field) - 3, 0);
  fBits.Require(length, 8);
  std::string text(size_t(length), 0);
  fBits.TakeBytes(text.data(), length);
  const auto isPlain = [](char c) { return c != '%' && c != '+' && uint8_t(c) < 0x80; };
  if (std::all_of(text.begin(), text.end(), isPlain)) return text;
  text = platform::PercentUnescaped(text);
  std::replace(text.begin(), text.end(), '+', ' ');
  return text;
}

template <class Format>
std::optional<Bytes> BitReader<Format>::GetByteArray() {
  const std::optional<BitReader> bytes = GetRecord();
  return bytes ? std::optional(bytes->BytesFrom(bytes->Position())) : std::nullopt;
}

template <class Format>
std::optional<double> BitReader<Format>::GetDouble() {
  const std::optional<uint64_t> head = GetValue(12, 64);
  if (!head) return std::nullopt;
  const uint64_t high = fBits.Take(32), mantissa = high << 32 | fBits.Take(32);
  const int places = int(*head & 0x7FF);
  double value = double(mantissa) / std::pow(10, places);
  if (mantissa >> 53 || places > 22)  // where the division would round twice
    value = std::strtod((std::to_string(mantissa) + "e-" + std::to_string(places)).c_str(), nullptr);
  return *head >> 11 ? value : 0 - value;
}

template <class Format>
Var BitReader<Format>::GetVar(int dataType) {
  switch (dataType) {
    case EDataType::BIT: return ToVar(GetBool());
    case EDataType::BYTE:
    case EDataType::SHORT:
    case EDataType::INT: return ToVar(GetInt(EDataType::GetLen(dataType)));
    case EDataType::LONG: return ToVar(GetLong());
    case EDataType::DATE: return ToVar(GetDate());
    case EDataType::STRING: return ToVar(GetString());
    case EDataType::BYTEARRAY: return ToVar(GetByteArray());
    default: EDataType::ThrowWrong(dataType);
  }
}

template <class Format>
std::optional<int32_t> BitReader<Format>::GetCount() {
  if (!Format::kNullIsWide && fBits.Take(1)) return std::nullopt;
  const int32_t count = std::max(GetInt(24).value_or(0), 0);
  fBits.Require(count, 1);
  return count;
}

template class BitReader<BitVector>;
template class BitReader<DBitArray>;

}  // namespace base
