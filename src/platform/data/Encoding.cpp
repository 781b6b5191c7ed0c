#include "platform/data/Encoding.h"

namespace platform {

constexpr Literal kDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr Literal kHex = "0123456789ABCDEF";

std::string Base64(const Bytes& bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t at = 0; at < bytes.size(); at += 3) {
    const size_t count = std::min<size_t>(3, bytes.size() - at);
    uint32_t group = 0;
    for (size_t i = 0; i < 3; ++i) group = group << 8 | (i < count ? bytes[at + i] : 0);
    for (size_t i = 0; i < 4; ++i) text += i <= count ? kDigits[group >> (18 - 6 * i) & 63] : '=';
  }
  return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
  Bytes bytes;
  bytes.reserve(text.size() / 4 * 3);
  uint32_t group = 0;
  int bits = 0;
  size_t padding = 0;
  for (const char letter : text) {
    if (letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t') continue;
    const size_t value = kDigits.find(letter);
    if (letter == '=' && ++padding < 3) continue;
    if (value == kDigits.npos || padding > 0) return {};
    group = group << 6 | uint32_t(value);
    bits += 6;
    if (bits >= 8) bytes.push_back(uint8_t(group >> (bits -= 8)));
  }
  if (bits >= 6) return {};  // a single letter holds no byte
  return bytes;
}

static void AppendHex(std::string& text, uint32_t value, int digits) {
  while (digits-- > 0) text += kHex[value >> (4 * digits) & 15];
}

static std::optional<uint32_t> HexAt(std::string_view text, size_t at, size_t digits) {
  if (at + digits > text.size()) return {};
  uint32_t value = 0;
  for (const char c : text.substr(at, digits)) {
    const size_t digit = kHex.find(c >= 'a' && c <= 'f' ? char(c - 32) : c);
    if (digit == kHex.npos) return {};
    value = value << 4 | uint32_t(digit);
  }
  return value;
}

std::string PercentEscaped(std::string_view text) {
  constexpr Literal kPlain = "@*_+-./";
  std::string escaped;
  for (const char16_t unit : Utf16(text)) {
    const bool isLetter = (unit >= 'a' && unit <= 'z') || (unit >= 'A' && unit <= 'Z');
    if (isLetter || (unit >= '0' && unit <= '9') || (unit < 0x80 && kPlain.find(char(unit)) != kPlain.npos)) {
      escaped += char(unit);
    } else {
      escaped += unit < 0x100 ? "%" : "%u";
      AppendHex(escaped, unit, unit < 0x100 ? 2 : 4);
    }
  }
  return escaped;
}

std::string PercentUnescaped(std::string_view text) {
  std::u16string units;
  size_t plain = 0;  // where the text not yet taken over begins
  const auto takePlain = [&](size_t end) { units += Utf16(text.substr(plain, end - plain)); };
  for (size_t at = text.find('%'); at != text.npos; at = text.find('%', at)) {
    const bool isLong = at + 1 < text.size() && text[at + 1] == 'u';
    const size_t start = at + (isLong ? 2 : 1), digits = isLong ? 4 : 2;
    if (const std::optional<uint32_t> unit = HexAt(text, start, digits)) {
      takePlain(at);
      units += char16_t(*unit);
      at = plain = start + digits;
    } else {
      ++at;
    }
  }
  takePlain(text.size());
  return Utf8(units);
}

uint64_t Fingerprint(const Bytes& bytes) {
  uint64_t mark = 0xCBF29CE484222325;
  for (const uint8_t byte : bytes) mark = (mark ^ byte) * 0x100000001B3;
  return mark;
}

std::string Sha1(std::string_view bytes) {
  const auto rotated = [](uint32_t word, int by) { return word << by | word >> (32 - by); };
  Bytes message(bytes);
  message.push_back(0x80);
  while (message.size() % 64 != 56) message.push_back(0);
  message.AppendWord(uint64_t(bytes.size()) * 8, 8);

  uint32_t digest[] = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
  for (ByteReader reader(message); reader.Left() > 0;) {
    uint32_t words[80];
    for (int i = 0; i < 80; ++i)
      words[i] = i < 16 ? uint32_t(reader.Word(4))
                        : rotated(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
    auto [a, b, c, d, e] = digest;
    for (int i = 0; i < 80; ++i) {
      const uint32_t mixed = i < 20   ? ((b & c) | (~b & d)) + 0x5A827999
                             : i < 40 ? (b ^ c ^ d) + 0x6ED9EBA1
                             : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC
                                      : (b ^ c ^ d) + 0xCA62C1D6;
      const uint32_t next = rotated(a, 5) + mixed + e + words[i];
      e = d, d = c, c = rotated(b, 30), b = a, a = next;
    }
    digest[0] += a, digest[1] += b, digest[2] += c, digest[3] += d, digest[4] += e;
  }
  std::string text;
  for (const uint32_t word : digest) AppendHex(text, word, 8);
  return text;
}

}  // namespace platform
