/*
 * Checks how values become text: numbers, dates and durations, shortened amounts, replacing and
 * padding, then properties reached by a path and the language tables that supply words.
 * Strings::Format picks its values by index or by a path such as Owner.Name. Signs, month names
 * and unit words come from shared state in FormatSigns and LocalizationManager, and the time
 * offset from Machine, so a test sets these before it formats.
 */
#include "base/text/Strings.h"

#include <gtest/gtest.h>

#include "base/list/Property.h"
#include "base/record/BitVector.h"
#include "base/text/FormatSigns.h"
#include "base/text/LocalizationManager.h"

using namespace base;

TEST(Strings, FormatsNumbers) {
  struct Case {
    const char* pattern;
    double value;
    const char* want;
  };
  // A # shows no needless zero, so 0 under ,# gives nothing, while a 0 in the pattern holds a
  // place. Digits fill from the right around other text: 12 in "0, 0" is "1 2". A comma at the end
  // divides by 1000, turning 123456 into 123, and % multiplies by 100. After a ; comes the form
  // for negative numbers, then the one for zero; without a third part zero takes the first.
  const Case cases[] = {{"{0:0}", 123.5, "124"},
                        {"{0:0}", 0, "0"},
                        {"{0:000}", 5, "005"},
                        {"{0:0000}", 1000, "1000"},
                        {"{0:0000}", 12345, "12345"},
                        {"{0:,#}", 1234567, "1,234,567"},
                        {"{0:,#}", 0, ""},
                        {"{0:,0}", 1234.5, "1,235"},
                        {"{0:#,##0}", 12, "12"},
                        {"{0:#,#.00}", 1234.5, "1,234.50"},
                        {"{0:0.00}", 3.14159, "3.14"},
                        {"{0:0.00}", -0.001, "-0.00"},
                        {"{0:#.0}", 0, ".0"},
                        {"{0:#.0}", 1.25, "1.3"},
                        {"{0:.00}", 5.25, ".25"},
                        {"{0:0, 0}", 5, "0 5"},
                        {"{0:0, 0}", 12, "1 2"},
                        {"{0: 0, 0}", 7, " 0 7"},
                        {"{0:00}", 0, "0"},
                        {"{0:00}", 7, "07"},
                        {"icon-{0:00}", 0, "icon-00"},
                        {"{0:0%}", 0.5, "50%"},
                        {"{0:0,}", 123456, "123"},
                        {"{0:0;(0)}", -5, "(5)"},
                        {"{0:0;(0);zero}", 0, "zero"},
                        {"{0:0;(0)}", 0, "0"},
                        {"{0:0.##}", 1.5, "1.5"},
                        {"{0:0.##}", 1, "1"},
                        {"{0:$#,0.00}", -1234.5, "-$1,234.50"},
                        {"{0:0 'x0' \\#}", 3, "3 x0 #"},
                        {"{0:c}", 1234.5, "$1,234.50"},
                        {"{0:n0}", 1234, "1,234."},
                        {"{0:d}", 7, "07"},
                        {"{0:X4}", 255, "00FF"},
                        {"{0:p}", 0.5, "%"},
                        {"{0:e}", 12345, "1.23e+4"},
                        {"{0:E1}", 0.000996, "1.0E-3"},
                        {"{0:f1}", -0.25, "-0.3"},
                        {"{0:f1}", 4.35, "4.3"},  // a hair below the middle
                        {"{0:f0}", 2.5, "3"},
                        {"{0:f}", 1e20, "100000000000000000000.00"},
                        {"{0:g3}", 0.1239, "0.124"},
                        {"{0:g3}", 12345, "1.235e+4"},
                        {"{0:00.00e+0}", 12345, "12.35e+3"},
                        {"{0:0.0e0}", 0.00012, "1.2e-4"},
                        {"{0:0}", 1e20, "100000000000000000000"},
                        {"{0:0}", NAN, "NaN"},
                        {"{0:0}", -INFINITY, "-Inf"},
                        {"{0,5:0}", 42, "   42"},
                        {"{0,-5}", 42, "42   "},
                        {"{0,3:0}", 123456, "456"},
                        {"{0,-3:0}", 123456, "123"},
                        {"a{0,6:0}b", 1, "   a1b"}};
  // A width cuts as well as pads: 3 keeps the right end of 123456, "456", and -3 the left, "123".
  // It counts the text around the value too: in "a{0,6:0}b" three spaces, a, 1 and b make 6.
  for (const Case& c : cases) EXPECT_EQ(c.want, Strings::Format(c.pattern, c.value)) << c.pattern;
}

TEST(Strings, PicksValuesOfAnyKind) {
  // Index 2 is the null, and 9, for which no value was given, comes out as "undefined".
  EXPECT_EQ("2 null undefined true", Strings::Format("{1} {2} {9} {3}", 1, 2, nullptr, true));
  EXPECT_EQ("5", Strings::Format("{0:NaN}", "5"));
  EXPECT_EQ("Жук  ", Strings::Format("{0,-5}", "Жук"));
  const Ref<Bag> pet = Make<Bag>(Bag{{"Owner", Make<Bag>(Bag{{"Name", "Milo"}})}});
  // A name instead of an index is a path into the first value.
  EXPECT_EQ("Milo's", Strings::Format("{Owner.Name}'s", pet));
  // The backslash goes and the character after it stays; none of the three {0} is filled with the
  // 7.
  EXPECT_EQ("{0} ab{0} \\{0} }", Strings::Format("\\{0} a\\b{0} \\\\{0} }", 7));
  for (const char* broken : {"{0", "{1:f21}", "{Nobody.Name}"})
    EXPECT_THROW(Strings::Format(broken, pet, 1), std::invalid_argument) << broken;
}

TEST(Strings, FormatsDates) {
  // Local time lies 90 minutes behind UTC, so 13:05 becomes 14:35 under U and zzz gives -01:30.
  // The offset is set first so that FromLocal already counts with it.
  Machine::Current().utcOffsetMs = [](int64_t) { return -90 * 60000; };
  // Month 2 is March. The last 5 are milliseconds, which fff writes as 5 and F leaves out.
  const Date date = FromLocal({2005, 2, 4, 13, 5, 7, 5});  // a Friday
  const std::pair<const char*, const char*> cases[] = {{"HH:mm:ss", "13:05:07"},
                                                       {"yy y yyyy", "05 5 2005"},
                                                       {"h hh H HHH tt", "1 01 13 13 PM"},
                                                       {"fff F", "5 "},
                                                       {"ddd d MMMM", "Fri 4 March"},
                                                       {"D", "Friday, 04 March 2005"},
                                                       {"U", "2005-03-04 14:35:07Z"},
                                                       {"zzz", "-01:30"},
                                                       {"'at' \\H", "at H"},
                                                       {"'open", "open"}};
  for (const auto& [pattern, want] : cases)
    EXPECT_EQ(want, Strings::Format("{0:" + std::string(pattern) + "}", date)) << pattern;
  EXPECT_THROW(Strings::Format("{0:q}", date), std::invalid_argument);
}

TEST(Strings, OtherLanguagesHaveTheirOwnSigns) {
  FormatSigns& signs = FormatSigns::Current();
  signs.DECIMAL_SEPARATOR = ",";
  signs.THOUSAND_SEPARATOR = "\u00a0";
  // Days count from Sunday as 0, so 5 is Friday.
  signs.DAY_ABBREVS[5] = "Пт";
  signs.MONTH_NAMES[2] = "марта";
  EXPECT_EQ("1\u00a0234,50 1234,5 1,2e+3", Strings::Format("{0:#,##0.00} {0:f1} {0:e1}", 1234.5));
  EXPECT_EQ("Пт, 4 марта", Strings::Format("{0:ddd, d MMMM}", FromLocal({2005, 2, 4})));
}

TEST(Strings, DurationsShowOneUnitOrTwo) {
  for (const char* unit : {"sec", "min", "hour", "hours", "day", "days", "s", "m", "h", "d"})
    LocalizationManager::RegisterToken("strings-" + std::string(unit), unit);
  // A second unit appears when it is not 0, two digits wide, and just the next smaller one counts:
  // 125 is 2m 05s and 3660 is 1h 01m, but 3601 is 1 hour, its odd second dropped.
  const std::pair<int, const char*> cases[] = {{0, "0 sec"},      {45, "45 sec"},   {7200, "2 hours"},
                                               {120, "2 min"},    {125, "2m 05s"},  {3600, "1 hour"},
                                               {3601, "1 hour"},  {3660, "1h 01m"}, {86400, "1 day"},
                                               {90000, "1d 01h"}, {-5, "-5 sec"}};
  for (const auto& [seconds, want] : cases) EXPECT_EQ(want, Strings::SecondsToLit(seconds));
  EXPECT_EQ("45s 2h 1m 05s", Strings::SecondsToLitShort(45) + " " + Strings::SecondsToLitShort(7200) + " " +
                                 Strings::SecondsToLitShort(65));
  EXPECT_EQ("<font size='16'>2</font> mins", Strings::SecondsToLitHTML(120));
  // The two numbers are the font sizes of the first and the second unit; left out, the first is
  // 16.
  EXPECT_EQ("<font size='20'>1</font>h <font size='9'>01m</font>", Strings::SecondsToLitHTML(3660, 20, 9));
}

TEST(Strings, LargeNumbersAreShortened) {
  struct Case {
    double number;
    int decimals, min;
    const char* want;
  };
  // 999.5 already shows as 1.0k and 999999 as 1.0M, so rounding does not lead to 1000.0k. Below
  // min a number stays whole, 5000 under 10000 as 5,000. T is the last unit, which makes 2e15
  // 2000T.
  const Case cases[] = {
      {0, 1, 0, ".0"},      {999, 1, 0, "999.0"},      {999.5, 1, 0, "1.0k"},  {1234, 1, 0, "1.2k"},
      {1500, 0, 0, "2k"},   {5000, 1, 10000, "5,000"}, {999999, 1, 0, "1.0M"}, {123456, 1, 100000, "123.5k"},
      {2e15, 0, 0, "2000T"}};
  for (const Case& c : cases) EXPECT_EQ(c.want, Strings::ToCoolFormat(c.number, c.decimals, c.min));
}

TEST(Strings, ReplacesAndDumps) {
  EXPECT_EQ("a\nb\n", Replace("a<BR>b<br>", "<br>", "\n"));
  // Inserted text is not searched again, so the new a's stay as they are.
  EXPECT_EQ("aab", Replace("ab", "a", "aa"));
  EXPECT_EQ("pet and pet", Replace("pet-12 and PET-7", "pet-[0-9]+", "pet"));
  // Widths count characters: é takes two bytes in UTF-8 and still gets two zeros. The minus of -7
  // stands outside the width.
  EXPECT_EQ("-07 007 00é abab", Strings::Pad(-7, 2) + " " + Strings::PadString("7", 3) + " " +
                                    Strings::PadString("é", 3) + " " + Strings::Repeat("ab", 2) +
                                    Strings::Repeat("ab", -1));
  EXPECT_EQ("\n\n[code] -> 7", Strings::DeepTrace(Make<Bag>(Bag{{"code", 7}}), 2, true));
  EXPECT_EQ("", Strings::DeepTrace(5));
}

TEST(Property, FollowsAPathAndWritesBack) {
  const Ref<Bag> item = Make<Bag>(Bag{{"Id", 5}});
  const Var owner = Make<Bag>(Bag{{"Items", Make<Vars>(Vars{nullptr, nullptr, item})}});
  EXPECT_EQ(Var(5), Property::Of("Items[2].Id")->GetValue(owner));
  EXPECT_EQ(Property::Of("Items[2].Id"), Property::Of("Items[2].Id"));
  // The empty step between the dots is skipped, so this is Items[2].Id once more, and the 0
  // written here makes Predicate false below.
  Property("Items..2.Id").SetValue(owner, 0);
  EXPECT_EQ(Var(0), item->at(0).second);
  EXPECT_FALSE(Property("Items[2].Id").Predicate(owner));
  Property::Proxy().SetValue(owner, "Items[2].Id", 7);
  EXPECT_EQ(Var(7), Property::Proxy().GetValue(owner, "Items[2].Id"));
  Property("Items[2].Id").DeleteValue(owner);
  EXPECT_TRUE(item->empty());
  // Items[1] is null, and a null on the way throws, whereas a null owner gives an empty Var.
  EXPECT_THROW(Property("Items[1].Id").GetValue(owner), NullError);
  EXPECT_THROW(Property("Items.first").GetValue(owner), std::invalid_argument);
  EXPECT_EQ(Var(), Property("Items[1].Id").GetValue(nullptr));
}

static void AddLanguage(BitVector::Writer& out, const std::string& name,
                        const std::map<std::string, std::string>& texts) {
  out.AddString(name);
  out.AddString("unused");
  out.AddInt(2);
  // Both bundles get the same texts. A token is prefix, key and suffix, so milo under "db-" and
  // db-milo without a prefix both become db-milo-name, the duplicate that is logged.
  for (const char* prefix : {"db-", ""}) {
    out.AddString(*prefix ? std::optional<std::string_view>(prefix) : std::nullopt);
    out.AddString("-name");
    out.AddInt(0);
    out.AddHash(texts);
  }
}

TEST(LocalizationManager, FindsTheTextsOfTheChosenLanguage) {
  LocalizationManager::SetLanguage("ru_RU");
  BitVector::Writer pack;
  pack.AddInt(2);
  AddLanguage(pack, "ru_RU", {{"milo", "Мило"}, {"db-milo", "Другой"}, {"none", ""}});
  AddLanguage(pack, "en_US", {{"milo", "Milo"}});
  LocalizationManager::RegisterLangBinary(pack.GetBytes());
  EXPECT_EQ("Мило", Lang("milo-name"));
  EXPECT_EQ("", Lang("none-name"));
  EXPECT_EQ("nobody", Lang("nobody"));
  EXPECT_EQ("Другой", Lang("db-milo-name"));  // the later one wins
  ASSERT_EQ(1u, Log::Entries().size());
  EXPECT_EQ("Duplicate token found in localization manager, Token=db-milo-name Values=Мило, Другой",
            Log::Entries()[0].Message);
  EXPECT_EQ("logo_ru", LocalizationManager::GetGfxId("logo"));
  LocalizationManager::SetLanguage("en_US");
  // The id first given under ru_RU is kept after the language changes, unlike the texts.
  EXPECT_EQ("logo_ru", LocalizationManager::GetGfxId("logo"));
  EXPECT_EQ("Milo", Lang("milo-name"));
  for (const char* russian : {"ru_RU", "ru_UA", "ru"})
    EXPECT_EQ("ru_RU", LocalizationManager::Nearest(russian));
  for (const char* other : {"en_GB", "nl_NL", "r", ""})
    EXPECT_EQ("en_US", LocalizationManager::Nearest(other));
}

TEST(LocalizationManager, SingleBundlesJoinTheCurrentLanguage) {
  BitVector::Writer one, several;
  one.AddByte(1);
  for (int unused = 0; unused < 3; ++unused) one.AddString("unused");
  // The null text registers nothing, so Lang gives back the token a-nest-lb itself.
  const std::map<std::string, Var> texts = {{"egg", "Egg"}, {"nest", nullptr}};
  one.AddHash(texts, EDataType::STRING, EDataType::STRING);
  // Prefix and suffix come from the arguments here; in the pack of several below the bundles bring
  // their own.
  LocalizationManager::RegisterBinary(one.GetBytes(), "a-", "-lb");
  EXPECT_EQ("Egg a-nest-lb", Lang("a-egg-lb") + " " + Lang("a-nest-lb"));

  several.AddInt(2);
  for (const char* prefix : {"b-", "c-"}) {
    several.AddByte(1);
    for (const char* text : {"unused", prefix, ""}) several.AddString(text);
    several.AddHash(std::map<std::string, std::string>{{"egg", prefix}});
  }
  LocalizationManager::RegisterMultiBinary(several.GetBytes());
  EXPECT_EQ("b- c-", Lang("b-egg") + " " + Lang("c-egg"));
}

TEST(LocalizationManager, ADamagedPackChangesNoLanguage) {
  LocalizationManager::RegisterToken("milo", "Milo");
  BitVector::Writer pack;
  // Two languages are promised and one follows, so reading runs off the end. The current language
  // and its texts must then be as before.
  pack.AddInt(2);
  AddLanguage(pack, "ru_RU", {{"milo", "Мило"}});
  EXPECT_THROW(LocalizationManager::RegisterLangBinary(pack.GetBytes()), std::out_of_range);
  EXPECT_EQ("en_US", LocalizationManager::Language());
  EXPECT_EQ("Milo", Lang("milo"));
}
