// The codes by which records, lists and hashes name the type of a value.
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "util/util.h"

namespace base {

using namespace util;

struct EDataType {
  static constexpr int UNDEFINED = 0, BIT = 1, BYTE = 2, SHORT = 3, INT = 4, LONG = 5, DATE = 6, STRING = 7,
                       BYTEARRAY = 8;

  // How many bits a value of this type has; 0 where that is not fixed.
  static constexpr int GetLen(int dataType) {
    constexpr std::array<int, 6> lengths = {0, 1, 8, 16, 32, 64};
    return dataType >= 0 && dataType < int(lengths.size()) ? lengths[size_t(dataType)] : 0;
  }

  // The code of a C++ type. An int32_t also serves BYTE and SHORT.
  template <class T>
  static constexpr int Of() {
    if constexpr (std::is_same_v<T, bool>) return BIT;
    if constexpr (std::is_same_v<T, int32_t>) return INT;
    if constexpr (std::is_same_v<T, int64_t>) return LONG;
    if constexpr (std::is_same_v<T, Date>) return DATE;
    if constexpr (std::is_same_v<T, std::string>) return STRING;
    if constexpr (std::is_same_v<T, Bytes>) return BYTEARRAY;
    return UNDEFINED;
  }

  // Throws when the code is none of that C++ type.
  template <class T>
  static void Expect(int dataType) {
    const bool isShorter = Of<T>() == INT && (dataType == BYTE || dataType == SHORT);
    if (dataType != Of<T>() && !isShorter) ThrowWrong(dataType);
  }
  // For a value that its code doesn't fit, and for codes that records cannot hold.
  [[noreturn]] static void ThrowWrong(int dataType) {
    throw std::invalid_argument("Wrong data type " + std::to_string(dataType));
  }
};

}  // namespace base
