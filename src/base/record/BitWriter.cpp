#include "base/record/BitWriter.h"

#include "base/record/BitVector.h"
#include "platform/data/Encoding.h"

namespace base {

template <class Format>
void BitWriter<Format>::AddString(std::optional<std::string_view> text) {
  if (!text) return AddNull(1 << 24 | 3, 25);
  const bool isPlain =
      std::all_of(text->begin(), text->end(), [](char c) { return std::isalnum(uint8_t(c)); });
  const std::string escaped = isPlain ? "" : platform::PercentEscaped(*text);
  if (!isPlain) text = escaped;
  if (text->size() + 3 >= 1 << 24) throw std::out_of_range("The text is too long for a record");
  fBits.Put(text->size() + 3, 25);
  fBits.PutBytes(*text);
}

template <class Format>
void BitWriter<Format>::AddByteArray(const Bytes& bytes) {
  if (bytes.size() + 4 >= size_t(1) << 31) throw std::out_of_range("The bytes are too long for a record");
  fBits.Put(bytes.size() + 4, 33);
  fBits.PutBytes(bytes.Text());
}

// A whole number and how many of its digits stand behind the point. Whole values carry some zeros more,
// as many as they have digits.
struct Decimal {
  uint64_t mantissa;
  int places;
};
static Decimal ToDecimal(double magnitude) {
  constexpr double kMost = 18446744073709551616.0;  // one more than 64 bits hold
  if (!(magnitude < kMost)) throw std::out_of_range("The number is too large for a record");
  std::string digits = NumberText(magnitude);
  int places = 0;
  if (const size_t e = digits.find("e-"); e != std::string::npos) {
    places = std::stoi(digits.substr(e + 2));
    digits.resize(e);
  }
  if (const size_t point = digits.find('.'); point != std::string::npos) {
    places += int(digits.size() - point - 1);
    digits.erase(point, 1);
  } else if (const size_t zeros = digits.size(); places == 0 && magnitude * std::pow(10, zeros) < kMost) {
    places = int(zeros);
    digits.append(zeros, '0');
  }
  return {std::strtoull(digits.c_str(), nullptr, 10), places};
}

template <class Format>
void BitWriter<Format>::AddDouble(std::optional<double> value) {
  if (!value || std::isnan(*value)) return AddNull(0b10 << 11 | 1, 13, 64);
  const Decimal decimal = ToDecimal(std::fabs(*value));
  const uint64_t sign = Format::kZeroIsPositive ? *value >= 0 : *value > 0;
  fBits.Put(sign << 11 | uint64_t(decimal.places), 13);
  fBits.Put(decimal.mantissa, 64);
}

template <class T>
static std::optional<T> Held(const Var& value) {
  const T* held = std::get_if<T>(&value);
  return held ? std::optional(*held) : std::nullopt;
}

template <class Format>
void BitWriter<Format>::Add(const Var& value, int dataType) {
  const double number = ToNumber(value);
  const bool isNumber = std::holds_alternative<int64_t>(value) || std::holds_alternative<double>(value);
  const bool isInt = isNumber && number == ToInt32(number);
  switch (dataType) {
    case EDataType::BIT: return AddBool(Held<bool>(value));
    case EDataType::BYTE:
    case EDataType::SHORT:
    case EDataType::INT:
      return AddInt(isInt ? std::optional(int32_t(number)) : std::nullopt, EDataType::GetLen(dataType));
    case EDataType::LONG: return AddLong(isNumber ? std::optional(FromVar<int64_t>()(value)) : std::nullopt);
    case EDataType::DATE: return AddDate(Held<Date>(value));
    case EDataType::STRING: return AddString(Held<std::string>(value));
    case EDataType::BYTEARRAY: return AddByteArray(Held<Bytes>(value));
    default: EDataType::ThrowWrong(dataType);
  }
}

template <class Format>
void BitWriter<Format>::AddCount(size_t count) {
  if (count >= 1 << 24) throw std::out_of_range("The list is too long for a record");
  if (!Format::kNullIsWide) fBits.Put(0, 1);
  AddInt(int32_t(count), 24);
}

template <class Format>
void BitWriter<Format>::LogWideByte(int32_t value) {
  Log::Err("Tried to 'AddByte' with value=" + std::to_string(value) + ">255");
}

template class BitWriter<BitVector>;
template class BitWriter<DBitArray>;

}  // namespace base
