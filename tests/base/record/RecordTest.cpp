/*
 * Checks the bit-packed record formats: the exact bits the writers lay down, that records read
 * back equal, and that damaged input ends in out_of_range at worst. BitVector and DBitArray differ
 * in how they fill up the end and in the room a missing value takes. Records name their fields
 * once in Fields, which serves both reading and writing, so the order there is the layout. A
 * reader must ask in the order of writing, as the bits carry no type.
 */
#include <gtest/gtest.h>

#include <random>

#include "base/record/BinaryData.h"
#include "base/record/BitSet.h"
#include "base/record/SafeInt.h"

using namespace base;

static std::string Hex(const Bytes& bytes) {
  std::string text;
  char digits[4];
  for (const uint8_t byte : bytes) {
    std::snprintf(digits, sizeof digits, "%02X ", byte);
    text += digits;
  }
  // For no bytes size() - 1 wraps to the largest value, and substr still returns an empty text.
  return text.substr(0, text.size() - 1);
}

TEST(BitVector, LaysValuesOutAsTheServerDoes) {
  BitVector::Writer out;
  out.AddBool(true);
  out.AddByte(5);
  out.AddByte(-3);
  out.AddString(std::nullopt);
  out.AddString("abc");
  // In bits, true is 0 1, 5 is 0 1 00000101 and -3 is 0 0 00000011: a null bit, a sign bit, then
  // the amount. The missing string is a single 1, and "abc" is a 0, a 24-bit 6 and 24 bits of
  // letters. That makes 2 + 10 + 10 + 1 + 49 = 72, which GetBytes fills up to whole 32-bit words,
  // here 12 bytes.
  EXPECT_EQ(72, out.BitsLength());
  EXPECT_EQ("50 50 0E 00 00 06 61 62 63 00 00 00", Hex(out.GetBytes()));

  BitVector::Writer ping;
  // Months count from 0, so this is January. Null bit, sign and 64 bits of milliseconds make 66
  // bits, rounded up to 96.
  ping.AddDate(FromUtc({2024, 0, 1}));
  EXPECT_EQ("40 00 00 63 30 94 7D 00 00 00 00 00", Hex(ping.GetBytes()));

  BitVector::Writer none;
  none.AddLong(std::nullopt);
  EXPECT_EQ("80 00 00 00", Hex(none.GetBytes()));
}

TEST(DBitArray, GivesMissingValuesTheirFullRoom) {
  DBitArray::Writer out;
  out.AddByte(1);
  out.AddByte(0);
  // Unlike in BitVector, a missing byte still takes its ten bits and a missing string 25. The
  // total of 106 bits is rounded to whole bytes, 14, and not to words.
  out.AddByte(std::nullopt);
  out.AddString(std::nullopt);
  out.AddString("abc");
  out.AddBool(true);
  const Bytes bytes = out.GetBytes();
  EXPECT_EQ("40 40 08 02 00 00 06 00 00 06 61 62 63 40", Hex(bytes));

  DBitArray::Reader in(bytes);
  EXPECT_EQ(1, in.GetByte());
  EXPECT_EQ(0, in.GetByte());
  EXPECT_EQ(std::nullopt, in.GetByte());
  EXPECT_EQ(std::nullopt, in.GetString());
  EXPECT_EQ("abc", in.GetString());
  EXPECT_EQ(true, in.GetBool());

  // The count takes 26 bits, 0 1 and then 2 in 24 bits, and either element 34, so 94 bits fill 12
  // bytes. -1 is stored as sign 0 and the amount 1.
  EXPECT_EQ("40 00 00 90 00 00 00 10 00 00 00 04", Hex(BinaryHelper::FromList<int32_t>({1, -1})));
  EXPECT_EQ("00 00 00 00", Hex(BinaryHelper::FromMap(std::map<int32_t, int32_t>())));
}

// Everything a record can hold.
template <class Self, class Format>
struct Everything : Record<Self, Format> {
  using Record<Self, Format>::Record;
  bool Bool = false;
  int32_t Int = 0, Narrow = 0;
  int64_t Long = 0;
  Date When;
  double Real = 0;
  std::string Text;
  Bytes Raw;
  std::optional<int32_t> Maybe;
  std::optional<std::string> MaybeText;
  std::vector<std::string> Names;
  std::vector<int32_t> Slots;
  std::map<int32_t, Bytes> Hash;
  Ref<Self> Child;

  void Fields(auto& io) {
    const int version = io.Version(4, 2);
    io.Bool(Bool);
    io.Int(Int);
    // Ten bits hold the amount without its sign, so Narrow runs from -1023 to 1023, just what
    // Sample draws.
    io.Int(Narrow, 10);
    io.Long(Long);
    io.Date(When);
    io.Double(Real);
    io.String(Text);
    io.ByteArray(Raw);
    io.Int(Maybe, 7);
    io.String(MaybeText);
    io.List(Names);
    // The count has to come first, because on reading it sizes Slots for the loop below. Four bits
    // allow up to 15.
    io.Count(Slots, 4);
    for (int32_t& slot : Slots) io.Short(slot);
    io.Hash(Hash);
    if (version >= 2) io.Inner(Child);
  }
  friend bool operator==(const Everything& a, const Everything& b) {
    return a.Bool == b.Bool && a.Int == b.Int && a.Narrow == b.Narrow && a.Long == b.Long &&
           a.When == b.When && a.Real == b.Real && a.Text == b.Text && a.Raw == b.Raw && a.Maybe == b.Maybe &&
           a.MaybeText == b.MaybeText && a.Names == b.Names && a.Slots == b.Slots && a.Hash == b.Hash &&
           !a.Child == !b.Child && (!a.Child || *a.Child == *b.Child);
  }
};
struct Compact : Everything<Compact, BitVector> {
  using Everything::Everything;
};
struct Wide : Everything<Wide, DBitArray> {
  using Everything::Everything;
};

template <class T>
static Ref<T> Sample(std::mt19937& random, bool hasChild) {
  const auto number = [&](int64_t below) { return int64_t(random() % uint64_t(below)); };
  Ref<T> sample = Make<T>();
  sample->Bool = number(2);
  sample->Int = int32_t(random());
  sample->Narrow = int32_t(number(2047) - 1023);
  sample->Long = int64_t(uint64_t(random()) << 32 | random());
  sample->When = {number(4000000000) - 2000000000};
  sample->Real = double(number(2000001) - 1000000) / 1000;
  sample->Text = Utf8(std::u16string(size_t(number(40)), char16_t(1 + number(0xFFFF)))) + "x%é€ &";
  if (sample->Text.find('+') != std::string::npos) sample->Text = "a plus never reads back";
  sample->Raw = Bytes(size_t(1 + number(number(8) == 0 ? 2000 : 9)), uint8_t(random()));
  if (number(2)) sample->Maybe = int32_t(number(128));
  if (number(2)) sample->MaybeText = "";
  sample->Names.assign(size_t(number(4)), "name");
  sample->Slots.assign(size_t(number(16)), int32_t(number(65536)));
  // The limit is drawn again on each pass, which still gives three entries at the most.
  for (int i = 0; i < number(4); ++i) sample->Hash[int32_t(random())] = Bytes("bytes");
  if (hasChild) sample->Child = Sample<T>(random, false);
  return sample;
}

template <class T>
static void ReadsBackAndSurvivesDamage() {
  std::mt19937 random(7);
  for (int round = 0; round < 300; ++round) {
    const Ref<T> sample = Sample<T>(random, round % 2);
    const Bytes bytes = sample->GetBytes();
    ASSERT_EQ(*sample, *Make<T>(bytes)) << round;
    for (int i = 0; i < 30; ++i) {
      Bytes damaged = bytes;
      // The number of hits is redrawn on each pass too and ends up between one and four. Cutting
      // comes after them, since it can leave no bytes at all and % 0 is undefined.
      for (size_t k = 0; k < 1 + random() % 4; ++k) damaged[random() % damaged.size()] = uint8_t(random());
      if (i % 3 == 0) damaged.resize(random() % damaged.size());
      try {
        // Whatever the damaged bytes did yield must also be writable again. An exception of
        // another type fails the test.
        Make<T>(damaged)->GetBytes();
      } catch (const std::out_of_range&) {  // and nothing else
      }
    }
  }
}
TEST(Record, BitVectorsReadBackAndSurviveDamage) { ReadsBackAndSurvivesDamage<Compact>(); }
TEST(Record, DBitArraysReadBackAndSurviveDamage) { ReadsBackAndSurvivesDamage<Wide>(); }

TEST(BitVector, NoLengthReachesBeyondTheRecord) {
  const auto claims = [](uint32_t length, int bits) {
    BitVector::Writer out;
    // The leading 0 says that a value is present; then comes a length with nothing behind it. For
    // the list, 0x1FFFFFF in 26 bits is 0, 1 and a count of 24 ones.
    out.AddBits(0, 1);
    out.AddBits(length, bits);
    return out.GetBytes();
  };
  EXPECT_THROW(BitVector::Reader(claims(0x7FFFFFFF, 32)).GetByteArray(), std::out_of_range);
  EXPECT_THROW(BitVector::Reader(claims(0xFFFFFF, 24)).GetString(), std::out_of_range);
  EXPECT_THROW(BitVector::Reader(claims(0x1FFFFFF, 26)).GetList<bool>(), std::out_of_range);
  EXPECT_TRUE(BitVector::Reader(claims(0x80000000, 32)).GetByteArray()->empty());  // a negative one is none
  EXPECT_THROW(BitVector::Reader(Bytes()).GetBool(), std::out_of_range);
}

TEST(BitVector, TextsAndDecimalsKeepTheirValue) {
  for (const char* text : {"", "abc", "a b%20c%", "é€😀", "@*_-./", "%u20", "\x7F"}) {
    BitVector::Writer out;
    out.AddString(text);
    EXPECT_EQ(text, BitVector::Reader(out.GetBytes()).GetString());
  }
  for (const double value : {19.99, 0.57, 5., -0.5, 0., 120., 0.1 + 0.2, 1e-7, 5e-324, 4e9, 1e19}) {
    BitVector::Writer out;
    out.AddDouble(value);
    EXPECT_EQ(value, BitVector::Reader(out.GetBytes()).GetDouble());
  }
  // Behind the sign the places in 11 bits, then the digits; a whole number is written with zeros behind it.
  const std::pair<double, const char*> layouts[] = {{19.99, "40 10 00 00 00 00 00 00 3E 78 00 00"},
                                                    {5, "40 08 00 00 00 00 00 00 01 90 00 00"},
                                                    {1844674407, "40 57 FF FF FF F9 17 25 E0 00 00 00"},
                                                    {-0.5, "00 08 00 00 00 00 00 00 00 28 00 00"}};
  // 19.99 is 0 1, then 2 places in 11 bits and 1999 in 64, 77 bits in all; 5 is written as 50 with
  // one place. 1844674407 gets ten zeros and still fits, as 18446744070000000000 is below 2^64.
  for (const auto& [value, hex] : layouts) {
    BitVector::Writer out;
    out.AddDouble(value);
    EXPECT_EQ(hex, Hex(out.GetBytes())) << value;
  }
}

TEST(BitVector, TypeCodesServeValuesOfAnyKind) {
  const std::pair<int, Var> values[] = {
      {1, true},     {2, -200},   {3, 40000},        {4, INT32_MIN}, {5, int64_t(1) << 60},
      {6, Date{-5}}, {7, "text"}, {8, Bytes("raw")}, {4, nullptr}};
  BitVector::Writer out;
  for (const auto& [type, value] : values) out.Add(value, type);
  // Text that is no number is written as missing. In the list below the null reads back as 0,
  // because int32_t has no null.
  out.Add(Var("no number"), EDataType::INT);
  out.AddList(Vars{1, nullptr, 3}, EDataType::SHORT);
  const Bytes bytes = out.GetBytes();
  BitVector::Reader in(bytes);
  for (const auto& [type, value] : values) EXPECT_EQ(value, in.Get<Var>(type)) << type;
  EXPECT_EQ(Var(), in.Get<Var>(EDataType::INT));
  EXPECT_EQ((std::vector<int32_t>{1, 0, 3}), in.GetList<int32_t>(EDataType::SHORT));
  EXPECT_THROW(out.Add(Var(1), 13), std::invalid_argument);
  EXPECT_THROW(out.AddList(std::vector<int32_t>{1}, EDataType::STRING), std::invalid_argument);
}

TEST(BitVector, AWideByteIsReportedAndCutWithoutHarmToOthers) {
  BitVector::Writer out;
  out.AddByte(7);
  out.AddByte(300);
  const Bytes bytes = out.GetBytes();
  BitVector::Reader in(bytes);
  EXPECT_EQ(7, in.GetByte());
  // 300 - 256 = 44: the low eight bits stay.
  EXPECT_EQ(44, in.GetByte());
  EXPECT_EQ("Tried to 'AddByte' with value=300>255", Log::Entries().at(0).Message);
}

struct Score : BinaryData<Score> {
  using BinaryData::BinaryData;
  int32_t Points = -1, Rank = -1;
  void Fields(auto& io) {
    io.Version(8, 1);
    io.Int(Points);
    io.Int(Rank);
  }
};

TEST(Record, OneOfANewerVersionKeepsItsBytes) {
  BitVector::Writer out;
  // This is version 3, where Compact knows 2. The bytes are kept whole, and GetBytes returns them
  // even after Int is set, until Parse reads a known version.
  out.AddInt(3, 4);
  out.AddString("from the future");
  const Ref<Compact> record = Make<Compact>(out.GetBytes());
  EXPECT_TRUE(record->IsOfUnknownVersion());
  record->Int = 5;
  EXPECT_EQ(out.GetBytes(), record->GetBytes());
  record->Parse(Make<Compact>()->GetBytes());
  EXPECT_FALSE(record->IsOfUnknownVersion());

  const Ref<Compact> parent = Make<Compact>();
  parent->Child = Make<Compact>(out.GetBytes());
  EXPECT_EQ(out.GetBytes(), Make<Compact>(parent->GetBytes())->Child->GetBytes());
}

TEST(BinaryData, KeepsWhatItReadBeforeTheEnd) {
  DBitArray::Writer out;
  out.AddByte(1);
  // Version and Points take 10 + 34 bits, filled up to 48, so four are left where Rank would be.
  // It keeps its -1 and nothing is thrown.
  out.AddInt(70);
  const Ref<Score> score = Make<Score>(out.GetBytes());
  EXPECT_EQ(70, score->Points);
  EXPECT_EQ(-1, score->Rank);
  const std::vector<Ref<Score>> list =
      BinaryHelper::ToRecords<Score>(BinaryHelper::FromRecords<Score>({score, score}));
  ASSERT_EQ(2u, list.size());
  EXPECT_EQ(70, list[1]->Points);
  EXPECT_THROW(BinaryHelper::ToList<int32_t>(Bytes()), std::out_of_range);
}

TEST(BitSet, GivesBackWhatWasAdded) {
  BitSet set;
  // 34 flags reach past one 32-bit word.
  for (int i = 0; i < 34; ++i) set.Add1(i % 3 == 0);
  BitSet read(set.GetBytes());
  EXPECT_EQ(set.Raw(), read.Raw());
  for (int i = 0; i < 34; ++i) EXPECT_EQ(i % 3 == 0, read.Get1()) << i;
}

TEST(SafeInt, StandsForItsValueWithoutHoldingIt) {
  for (const int32_t value : {0, -7, 12, 123456789, INT32_MAX, INT32_MIN}) {
    SafeInt safe(value);
    EXPECT_EQ(value, safe);
    // Of these values just 123456789 and INT32_MAX are looked for, as four bytes in a row within
    // the object itself.
    if (value > 255) {
      const std::string memory(reinterpret_cast<const char*>(&safe), sizeof safe);
      EXPECT_EQ(std::string::npos, memory.find({reinterpret_cast<const char*>(&value), sizeof value}));
    }
  }
}
