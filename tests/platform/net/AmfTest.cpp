/*
 * Checks AMF packets in both directions: written calls and answers are compared byte by byte with
 * samples in hex, and values must survive being written and read again. Bodies written by hand
 * cover forms that the writer need not produce itself. Values are compared through Shown, which
 * turns them into text, because lists and members are held by reference. Answer wraps a body in a
 * valid packet, so a refusal in ReadBody or IsReadable is due to the body alone. The last tests
 * cover input that grows through references, values that cannot be sent, and damaged packets.
 */
#include "platform/net/Amf.h"

#include <gtest/gtest.h>

#include "tests/support/Damage.h"
#include "tests/support/Hex.h"

using namespace platform;

static Var List(std::initializer_list<Var> items) { return Make<Vars>(items); }
static Var Members(std::initializer_list<Bag::value_type> members) { return Make<Bag>(members); }

// Equal in form and content; lists and members by what they hold.
static std::string Shown(const Var& value) {
  // Recurses into lists and members, so a value must not contain itself. Quotes and angle brackets
  // keep texts and bytes apart from numbers: "5" in quotes is a text, a bare 5 a number.
  std::string text;
  if (const auto* list = std::get_if<Ref<Vars>>(&value)) {
    for (const Var& item : **list) text += Shown(item) + ",";
    return "[" + text + "]";
  }
  if (const auto* members = std::get_if<Ref<Bag>>(&value)) {
    for (const auto& [name, member] : **members) text += name + "=" + Shown(member) + ",";
    return "{" + text + "}";
  }
  if (const auto* bytes = std::get_if<Bytes>(&value)) return "<" + ToHex(*bytes) + ">";
  if (const auto* words = std::get_if<std::string>(&value)) return "\"" + *words + "\"";
  return ToText(value);
}

// The name is 0x1D = 29 letters long and the body 0x12 = 18 bytes: 5 for the list head, 3 for the
// 7 and 10 for 5000000001. That number doesn't fit into 29 bits and so travels as an eight-byte
// real.
const std::string kLogin =
    "0003 0000 0001 001D \"Anvil.Remoting.AnvilSrv.Login\" 0002 2F31 00000012"
    "0A 00000002 11 04 07 11 05 41F2A05F20100000";
// Lengths inside the body are doubled plus one, as the low bit says that the text itself follows:
// 09 stands before the four letters of "code" and 03 before the single "X".
const std::string kFault =
    "0003 0000 0001 000B \"/2/onStatus\" 0004 \"null\" 0000000D 11 0A 0B 01 09 \"code\" 06 03 \"X\" 01";

TEST(Amf, CallsAndAnswersHaveTheirPublicForm) {
  AmfPacket call, ping, answer, fault;
  call.addCall("Anvil.Remoting.AnvilSrv.Login", "/1", {7, int64_t(5000000001)});
  EXPECT_EQ(ToHex(FromHex(kLogin)), ToHex(call.bytes()));
  ping.addCall("Anvil.Remoting.AnvilSrv.Ping", "/2", {});
  EXPECT_EQ(
      ToHex(FromHex("0003 0000 0001 001C \"Anvil.Remoting.AnvilSrv.Ping\" 0002 2F32 00000005 0A 00000000")),
      ToHex(ping.bytes()));
  answer.addAnswer("/1/onResult", Bytes{1, 2, 3});
  EXPECT_EQ(ToHex(FromHex("0003 0000 0001 000B \"/1/onResult\" 0004 \"null\" 00000006 11 0C 07 010203")),
            ToHex(answer.bytes()));
  fault.addAnswer("/2/onStatus", Members({{"code", "X"}}));
  EXPECT_EQ(ToHex(FromHex(kFault)), ToHex(fault.bytes()));
}

static Bytes Answer(const Bytes& body) {
  Bytes packet = FromHex("0003 0000 0001 000B \"/1/onResult\" 0004 \"null\"");
  packet.AppendWord(body.size(), 4);
  packet.Append(body);
  return packet;
}

// Gives nothing for an unreadable packet, which differs from the text "null" for a null that was
// read.
static std::optional<std::string> ReadBody(const std::string& hex) {
  const auto messages = ReadAmfPacket(Answer(FromHex(hex)).Text());
  if (!messages) return {};
  return Shown(messages->at(0).value);
}

TEST(Amf, EveryKindOfValueComesBack) {
  // The whole numbers stand at the edges of the formats: (1 << 28) - 1 and -(1 << 28) are the last
  // that fit into 29 signed bits, 1 << 28 is the first that doesn't, and up to 1 << 53 a double
  // holds every whole number exactly.
  const Var values[] = {nullptr,
                        true,
                        false,
                        -1,
                        300,
                        (1 << 28) - 1,
                        1 << 28,
                        -(1 << 28),
                        int64_t(1) << 53,
                        0.1,
                        "",
                        "aé",
                        Date{1700000000000},
                        Bytes{},
                        List({1, "x", nullptr}),
                        Members({{"name", "Ann"}, {"pets", List({Members({}), 2.5})}})};
  for (const Var& value : values) {
    AmfPacket packet;
    packet.addAnswer("/1/onResult", value);
    const auto messages = ReadAmfPacket(packet.bytes().Text());
    ASSERT_TRUE(messages) << Shown(value);
    EXPECT_EQ(Shown(value), Shown(messages->at(0).value));
  }
}

TEST(Amf, ReadsWhatOthersMayWrite) {
  // Two cases traced: 82 2C gives 2 * 128 + 44 = 300, as the high bit of a byte says that another
  // follows. In "the same list twice", 09 02 means list number 1, because the outer list, number
  // 0, is counted before its items. Where nothing is wanted, the whole packet has to be refused.
  const struct {
    const char *says, *body;
    std::optional<std::string> want;
  } cases[] = {
      {"-1 in 29 bits", "11 04 FFFFFFFF", "-1"},
      {"300", "11 04 822C", "300"},
      {"a whole number as a real", "11 05 4014000000000000", "5"},
      {"a plain number", "00 3FF8000000000000", "1.5"},
      {"a plain object", "03 0001 \"a\" 0101 0001 \"b\" 020001 \"x\" 0000 09", "{a=true,b=\"x\",}"},
      {"a plain list", "0A 00000002 05 06", "[null,null,]"},
      {"a text named twice", "11 09 0501 0603 \"x\" 0600", "[\"x\",\"x\",]"},
      {"the same list twice", "11 09 0501 09 0301 0401 0902", "[[1,],[1,],]"},
      {"fixed members of a named class, twice", "11 09 0501 0A 13 05 \"Pt\" 03 \"x\" 0401 0A 01 0402",
       "[{x=1,},{x=2,},]"},
      {"a list that holds itself", "11 09 0301 0900", {}},
      {"a reference to nothing", "11 0602", {}},
      {"an unknown kind", "11 07 03 \"x\"", {}},
      {"more than one value", "11 0101", {}},
      {"a forged length", "11 0C FFFFFFFF 01", {}},
      {"a forged count", "0A FFFFFFFF 0505", {}},
  };
  for (const auto& c : cases) EXPECT_EQ(c.want, ReadBody(c.body)) << c.says;
}

static Bytes Number(int n) {  // up to 21 bits
  Bytes bytes;
  // Seven bits go into each byte, highest first, and leading groups of zero are left out: 300
  // becomes 82 2C. The cast drops the bits that an earlier byte already holds.
  for (const int shift : {14, 7})
    if (n >> shift) bytes.push_back(uint8_t(n >> shift | 0x80));
  bytes.push_back(n & 0x7F);
  return bytes;
}

static bool IsReadable(int count, const std::function<Bytes(int)>& item) {
  Bytes list = FromHex("11 09");
  // The doubled count plus one announces a list written in full. The single 1 after it is an empty
  // name, which ends the named part before the items begin.
  list.Append(Number(2 * count + 1));
  list.push_back(1);
  for (int i = 0; i < count; ++i) list.Append(item(i));
  return ReadAmfPacket(Answer(list).Text()).has_value();
}

// A few bytes would stand for gigabytes, or for lists nested without end.
TEST(Amf, ReferencesAddUp) {
  // The first item holds 65536 letters and each later one only two bytes that refer to it. So 100
  // items stand for about 6.5 million letters, which is accepted, and 10000 for about 655 million,
  // which is not.
  const auto sameText = [](int i) {
    if (i > 0) return Bytes{6, 0};
    Bytes text = FromHex("06");
    text.Append(Number(2 * 65536 + 1));
    text.insert(text.end(), 65536, 'x');
    return text;
  };
  EXPECT_TRUE(IsReadable(100, sameText));
  EXPECT_FALSE(IsReadable(10000, sameText));

  // Item i is a list whose one entry refers to list number i. The outer list is number 0 and item
  // 0 number 1, so that is the item just before, and each item nests one level deeper than the
  // last.
  const auto listOfTheFormer = [](int i) {
    if (i == 0) return FromHex("09 0101");
    Bytes list = FromHex("09 0301 09");
    list.Append(Number(2 * i));
    return list;
  };
  EXPECT_TRUE(IsReadable(50, listOfTheFormer));
  EXPECT_FALSE(IsReadable(100000, listOfTheFormer));
}

TEST(Amf, RefusesWhatItCannotSend) {
  const Ref<Vars> endless = Make<Vars>(1);
  endless->at(0) = endless;
  AmfPacket packet;
  packet.addCall("Ping", "/1", {});
  // A refused call must leave the packet as it was: after two refusals it still holds just the one
  // good call.
  EXPECT_THROW(packet.addCall("Ping", "/2", {Ref<Object>(Make<Object>())}), std::invalid_argument);
  EXPECT_THROW(packet.addCall("Ping", "/3", {endless}), std::invalid_argument);
  EXPECT_EQ(1u, ReadAmfPacket(packet.bytes().Text())->size());
  // Breaks the circle, as the list would otherwise go on holding itself.
  endless->clear();
}

TEST(Amf, DamagedPacketsAreUnreadableAtWorst) {
  AmfPacket packet;
  packet.addCall("Srv.Call", "/1", {1, "text", Bytes{1, 2, 3}, List({1, List({Date{5}})})});
  packet.addCall("Srv.Call", "/2", {Members({{"code", "X"}, {"info", Members({{"code", 0.5}})}})});
  int readable = 0;
  for (const Bytes& sample : {packet.bytes(), FromHex(kLogin), FromHex(kFault)})
    ReadDamaged(sample, 20000,
                [&](const Bytes& bytes) { readable += ReadAmfPacket(bytes.Text()).has_value(); });
  // Whether one damaged packet can still be read is left open. The count only shows that the
  // reader didn't refuse them all.
  EXPECT_GT(readable, 0);
}
