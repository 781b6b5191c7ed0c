/*
 * Checks the value helpers: number conversion and formatting, UTF-8 and UTF-16, Var comparison,
 * dates, sorting and the log. Most tests are tables or short lists of inputs with exact results,
 * chosen at the edges where rules differ. The date and log tests replace functions of the current
 * Machine, such as the clock, the UTC offset and the debug output, so that results do not depend
 * on where they run.
 */
#include <gtest/gtest.h>

#include <thread>

#include "util/util.h"

using namespace util;

TEST(Number, CutsTowardZeroAndWraps) {
  // The fraction is cut first, then the value wraps by 4294967296: 4294967297.5 becomes 1, and
  // -2147483649 becomes 2147483647. NaN and infinity give 0.
  const std::pair<double, int32_t> cases[] = {{3.9, 3},
                                              {-3.9, -3},
                                              {NAN, 0},
                                              {INFINITY, 0},
                                              {2147483648.0, INT32_MIN},
                                              {4294967297.5, 1},
                                              {-2147483649.0, INT32_MAX},
                                              {-2147483648.5, INT32_MIN}};
  for (const auto& [value, want] : cases) EXPECT_EQ(want, ToInt32(value)) << value;
  EXPECT_EQ(5000000001, FromVar<int64_t>()(5000000001.9));  // ids arrive as reals
  // 1e19 is beyond the range of 64 bits, where a plain cast would be undefined, as it would be for
  // NaN.
  EXPECT_EQ(0, ToInt64(1e19) + ToInt64(NAN));
}

TEST(Number, ReadsTextByThreeRules) {
  struct Case {
    const char* text;
    int whole, leading;
    double real;
  };
  // WholeNumber wants the entire text to be a number and gives 0 for "12px"; LeadingInt reads only
  // the digits in front, so "1e3" is 1; LeadingReal takes the longest real number in front, so
  // "1e" is 1. For 99999999999, WholeNumber wraps by 23 times 4294967296 to 1215752191, while
  // LeadingInt gives 0.
  const Case cases[] = {{"12.7", 12, 12, 12.7}, {"12px", 0, 12, 12},
                        {"", 0, 0, 0},          {"abc", 0, 0, 0},
                        {" -5\n", -5, -5, -5},  {"0x10", 0, 0, 0},
                        {"info", 0, 0, 0},      {"1e3", 1000, 1, 1000},
                        {"1e", 0, 1, 1},        {"99999999999", 1215752191, 0, 99999999999.0}};
  for (const Case& c : cases) {
    EXPECT_EQ(c.whole, WholeNumber(c.text)) << c.text;
    EXPECT_EQ(c.leading, LeadingInt(c.text)) << c.text;
    EXPECT_EQ(c.real, LeadingReal(c.text)) << c.text;
  }
}

TEST(Number, WritesTheShortestDigits) {
  // The digits are just enough to read the same double back: 0.1 + 0.2 needs 17. The exponent form
  // is expected for 1e21 and 1.5e-7, plain digits still for 0.000001, and minus zero loses its
  // sign.
  const std::pair<double, const char*> cases[] = {{0.1, "0.1"},
                                                  {1.45, "1.45"},
                                                  {100, "100"},
                                                  {5000000001.0, "5000000001"},
                                                  {1e21, "1e+21"},
                                                  {1.5e-7, "1.5e-7"},
                                                  {1e-6, "0.000001"},
                                                  {-0.25, "-0.25"},
                                                  {0.1 + 0.2, "0.30000000000000004"},
                                                  {123456789012345680.0, "123456789012345680"},
                                                  {-0.0, "0"},
                                                  {NAN, "NaN"},
                                                  {-INFINITY, "-Infinity"}};
  for (const auto& [value, want] : cases) EXPECT_EQ(want, NumberText(value));
}

TEST(Text, LoneSurrogatesAndDamagedBytesSurvive) {
  // 0xD800 is half of a surrogate pair without its partner; it must come back unchanged from the
  // round trip.
  const std::u16string units = u"a\u0416\U0001F600\xD800z";
  EXPECT_EQ(units, Utf16(Utf8(units)));
  // A damaged byte becomes one replacement character and the letter after it is kept; 0xE2 begins
  // a sequence of three bytes that breaks off.
  EXPECT_EQ(u"\xFFFDz", Utf16("\xFFz"));
  EXPECT_EQ(u"\xFFFD", Utf16("\xE2"));
}

TEST(Var, ComparesByValueAndObjectsByIdentity) {
  EXPECT_EQ(Var(5), Var(5.0));
  EXPECT_EQ(Var(Ref<Object>()), Var(nullptr));
  EXPECT_FALSE(Var(Make<Object>()) == Var(Make<Object>()));
  // Equality of Var keeps text and numbers apart; LooseEqual converts between them, but still does
  // not take null for 0.
  EXPECT_FALSE(Var("1") == Var(1));
  EXPECT_TRUE(LooseEqual("1", 1) && LooseEqual(true, "1") && !LooseEqual("x", 0) && !LooseEqual(nullptr, 0));
  for (const Var& empty : {Var(), Var(false), Var(0), Var(0.0), Var(NAN), Var("")})
    EXPECT_FALSE(Truthy(empty));
}

TEST(Var, JoinsIntoTextWithoutThrowing) {
  // A field of something that has no fields reads as null, and a null inside a list joins as
  // nothing.
  EXPECT_EQ("null", ToText(Field(Var("text"), "name")));
  EXPECT_EQ("1,,x", ToText(Make<Vars>(Vars{1, nullptr, "x"})));
}

TEST(Date, FieldsRollOverAndComeBack) {
  // Months count from 0, so this is 29 February, and weekday 4 is a Thursday, counted from Sunday
  // as 0.
  const DateFields leap = UtcFields(FromUtc({2024, 1, 29, 23, 59, 59, 999}));
  EXPECT_EQ(29, leap.day);
  EXPECT_EQ(4, leap.weekday);
  // Month 12 is January of the next year, and day 0 is the last day of the month before.
  EXPECT_EQ(FromUtc({2025, 0, 1}), FromUtc({2024, 12, 1}));
  EXPECT_EQ(FromUtc({2024, 1, 29}), FromUtc({2024, 2, 0}));
  EXPECT_EQ(1704067200000, FromUtc({2024, 0, 1}).ms);
  EXPECT_EQ(FromUtc({1969, 11, 31, 23, 59, 90}), Date{30000});
  // Covers about 2190 years on both sides of 1970. Days before it are negative, where division
  // must round down, not toward zero.
  for (int64_t day = -800000; day < 800000; day += 97) {
    const Date date{day * 86400000 + 12345};
    EXPECT_EQ(date, FromUtc(UtcFields(date)));
  }
}

TEST(Date, LocalTimeFollowsTheClockChange) {
  constexpr int64_t kHour = 3600000;
  const Date change = FromUtc({2024, 2, 31, 1});  // one o'clock UTC: the clocks go from 2 to 3
  Machine::Current().utcOffsetMs = [=](int64_t ms) { return ms < change.ms ? kHour : 2 * kHour; };
  EXPECT_EQ(3, LocalFields(change).hours);
  EXPECT_EQ(change, FromLocal({2024, 2, 31, 3}));
  // The offset is asked for by UTC time. 1:59:59.999 read as if it were UTC lies after the change
  // and would get two hours; the right offset is the one hour that held before it.
  EXPECT_EQ(change.ms - 1, FromLocal({2024, 2, 31, 1, 59, 59, 999}).ms);
}

TEST(Sort, AComparisonThatContradictsItselfLosesNothing) {
  std::vector<int> items(1000);
  // 7919 and 1000 have no common factor, so each number from 0 to 999 occurs once.
  for (int i = 0; i < 1000; ++i) items[size_t(i)] = i * 7919 % 1000;
  std::vector<int> sorted = items;
  SortBy(sorted, [](int a, int b) { return a / 10 - b / 10; });  // tens are ties and keep their order
  for (size_t i = 1; i < sorted.size(); ++i) EXPECT_LE(sorted[i - 1] / 10, sorted[i] / 10);
  // Each item claims to be greater than the other. std::sort may run out of bounds with such an
  // answer; SortBy must still keep all items, which the proper sort below makes easy to compare.
  SortBy(sorted, [](int, int) { return 1; });
  std::sort(sorted.begin(), sorted.end());
  for (int i = 0; i < 1000; ++i) EXPECT_EQ(i, sorted[size_t(i)]);
}

TEST(Log, WritesOneLineKeepsTheMessageAndTracesFromWarningsUp) {
  std::vector<std::string> lines;
  Machine& machine = Machine::Current();
  machine.debugLine = [&](const std::string& line) { lines.push_back(line); };
  machine.stackTrace = [] { return std::string("trace"); };
  machine.wallMs = [] { return FromUtc({2024, 0, 1, 9, 5, 7}).ms; };
  machine.utcOffsetMs = [](int64_t) { return 0; };
  Log::Info("hello");
  Log::Err("bad <b>", "larch.Shop");
  Log::Trace("odd", "level-odd");
  // The last argument keeps the message out of Entries, so three remain of four; no trace is
  // printed for it either.
  Log::Trace("only printed", Log::LEVEL_FATAL, {}, true);
  EXPECT_EQ((std::vector<std::string>{"hello", "3:bad <b> [larch.Shop]", "[LOG.INFO]", "trace", "odd",
                                      "4:only printed"}),
            lines);
  // Stops the test here if the count is wrong, because the next line reads the second entry.
  ASSERT_EQ(3u, Log::Entries().size());
  EXPECT_EQ("<font color='#FF0000'>09:05:07=> bad &lt;b&gt;</font>", Log::Entries()[1].HtmlMessage());
  EXPECT_EQ("hello\n\rbad <b>\n\rodd\n\r", Log::AllAsText());
}

TEST(Log, ListenersMayEndThemselvesAndBreak) {
  std::string heard;
  Connection once;
  once = Log::OnAdded().add([&, word = std::string("once ")](const LogEntry&) {
    // Ends its own subscription while running; word must stay readable until the call returns.
    once = {};
    heard += word;
  });
  // Its exception must neither leave Log::Info nor keep the listener below from hearing both
  // messages.
  Connection broken = Log::OnTrace().add([] { throw std::runtime_error("broken"); });
  Connection after = Log::OnAdded().add([&](const LogEntry& entry) { heard += entry.Message + " "; });
  Log::Info("a");
  Log::Info("b");
  EXPECT_EQ("once a b ", heard);
}

#ifndef __EMSCRIPTEN__  // where there is one thread
TEST(Log, TakesAWordBeforeThereIsAPlayer) {
  // The check is inside the thread, since an exception that left its function would end the
  // program.
  std::thread([] { EXPECT_NO_THROW(Log::Info("(no player)")); }).join();
}
#endif

TEST(Log, GuardLogsWhatFailsAndGoesOn) {
  // Guard returns whether the function came to its end. On failure it logs the given prefix
  // followed by the exception's text; the successful call below adds no entry.
  EXPECT_FALSE(Guard(Log::LEVEL_ERROR, "Failed, error=", [] { Ref<Object>()->dispose(); }));
  EXPECT_TRUE(Guard(Log::LEVEL_ERROR, "", [] {}));
  ASSERT_EQ(1u, Log::Entries().size());
  EXPECT_EQ("Failed, error=null reference: util::Object", Log::Entries()[0].Message);
}
