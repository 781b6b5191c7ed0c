// Bytes and texts in plain letters.
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

std::string Base64(const Bytes& bytes);                  // standard alphabet, padded
std::optional<Bytes> FromBase64(std::string_view text);  // nothing for any other letter; blanks are skipped

// Everything but letters, digits and @*_+-./ as %XX or, from U+0100 up, as %uXXXX for each 16-bit unit.
std::string PercentEscaped(std::string_view text);
std::string PercentUnescaped(std::string_view text);  // a % that begins no such code stays

uint64_t Fingerprint(const Bytes& bytes);  // against accidents, not against people
std::string Sha1(std::string_view bytes);  // 40 hexadecimal digits, upper case

}  // namespace platform
