#include "platform/data/Json.h"

#include <gtest/gtest.h>

#include "tests/support/Damage.h"

using namespace platform;

constexpr Literal kFriends =
    R"({"z":[{"id":"12","name":"Zoë \"Z\"\u000a"},{"id":12}],"a":null,"big":5000000001,"r":0.1,"t":true,"e":{},"l":[]})";

TEST(Json, ComesBackWithItsMembersInOrder) {
  const auto friends = ParseJson(kFriends);
  ASSERT_TRUE(friends);
  EXPECT_EQ(Var(5000000001), Field(*friends, "big"));
  EXPECT_EQ("12", ToText(Field(Item(Field(*friends, "z"), 1), "id")));
  EXPECT_TRUE(IsNull(Field(Item(Field(*friends, "missing"), 1), "id")));
  EXPECT_EQ(kFriends, WriteJson(*friends));
}

TEST(Json, WritesWhatJsonHasNoWordFor) {
  EXPECT_EQ(R"([null,null,1500,"Zm9v",null,"\ud800\u0001"])",
            WriteJson(Make<Vars>(
                Vars{NAN, Make<Object>(), Date{1500}, Bytes("foo"), Ref<Bag>(), Utf8(u"\xD800\x01")})));
  const Ref<Vars> endless = Make<Vars>();
  endless->push_back(endless);
  EXPECT_THROW(WriteJson(endless), std::invalid_argument);
  endless->clear();
}

TEST(Json, DamagedTextsAreRefused) {
  for (const std::string& text : {std::string(), std::string("{\"a\":1"), std::string("<html>"),
                                  std::string("[1] 2"), std::string(1000000, '[')})
    EXPECT_FALSE(ParseJson(text)) << text.substr(0, 20);
  EXPECT_EQ("damaged JSON: nested too deeply", Log::Entries().back().Message);
  ReadDamaged(Bytes(kFriends), 5000, [](const Bytes& bytes) {
    if (const auto value = ParseJson(bytes.Text())) WriteJson(*value);
  });
}
