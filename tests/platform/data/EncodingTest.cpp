#include "platform/data/Encoding.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Encoding, Base64GoesThereAndBack) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\xFE?", "+//+Pw=="}};
  for (const auto& [plain, text] : cases) {
    EXPECT_EQ(text, Base64(Bytes(plain)));
    EXPECT_EQ(Bytes(plain), FromBase64(text));
  }
  EXPECT_EQ(Bytes("foo"), FromBase64("Zm\n9v"));
  for (const char* bad : {"Zg==Zg", "Z", "Zm9-", "===="}) EXPECT_FALSE(FromBase64(bad)) << bad;
}

TEST(Encoding, PercentCodesCarryEveryText) {
  const std::pair<std::string, const char*> cases[] = {{"a b@*_+-./", "a%20b@*_+-./"},
                                                       {"é€", "%E9%u20AC"},
                                                       {Utf8(u"\xD83D\xDE00\xD800"), "%uD83D%uDE00%uD800"}};
  for (const auto& [plain, text] : cases) {
    EXPECT_EQ(text, PercentEscaped(plain));
    EXPECT_EQ(plain, PercentUnescaped(text));
  }
  EXPECT_EQ("100% %zz %u12 é%", PercentUnescaped("100% %zz %u12 %e9%"));
}

TEST(Encoding, Sha1OfKnownTexts) {
  EXPECT_EQ("DA39A3EE5E6B4B0D3255BFEF95601890AFD80709", Sha1(""));
  EXPECT_EQ("A9993E364706816ABA3E25717850C26C9CD0D89D", Sha1("abc"));
  EXPECT_EQ("84983E441C3BD26EBAAE4AA1F95129E5E54670F1",
            Sha1("abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq"));
}
