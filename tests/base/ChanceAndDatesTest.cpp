/*
 * Checks random numbers, identifiers, wrapped texts and the arithmetic of dates. The date tests
 * replace the machine's offset from UTC, so that results do not depend on where they run; some
 * also replace the present time. Dates are written as fields with months counted from 0 and
 * compared as moments. Expected values are given in local time unless they say UTC.
 */
#include <gtest/gtest.h>

#include <set>

#include "base/DateUtil.h"
#include "base/RNG.h"
#include "base/record/WrappedText.h"

using namespace base;

TEST(RNG, StaysInItsRangeAndReachesAllOfIt) {
  std::set<int32_t> drawn;
  // The upper bound is never drawn. With 1000 draws from five numbers, missing one of them by
  // chance is all but impossible.
  for (int i = 0; i < 1000; ++i) drawn.insert(RNG::GetRandomInt(3, 8));
  EXPECT_EQ((std::set<int32_t>{3, 4, 5, 6, 7}), drawn);
  EXPECT_EQ(5, RNG::GetRandomInt(5, 5));
}

TEST(RNG, DrawsDifferentNumbersAlsoAcrossZero) {
  // Six numbers out of six possible ones: sorted, they must be the whole range.
  std::vector<int32_t> all = RNG::GetUniqueSequenceInt(-3, 3, 6);
  std::sort(all.begin(), all.end());
  EXPECT_EQ((std::vector<int32_t>{-3, -2, -1, 0, 1, 2}), all);
  // This range is wider than an int32_t can count and too long to be listed, so the width must be
  // taken in a larger type.
  const std::vector<int32_t> few = RNG::GetUniqueSequenceInt(INT32_MIN, INT32_MAX, 3);
  EXPECT_EQ(3u, std::set<int32_t>(few.begin(), few.end()).size());
  // Three numbers cannot give four different ones, so this throws rather than searching for ever.
  EXPECT_THROW(RNG::GetUniqueSequenceInt(0, 3, 4), std::invalid_argument);
}

TEST(RNG, EveryOrderIsAsLikely) {
  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < 6000; ++i) ++orders[Shuffle(std::vector<int>{1, 2, 3})];
  ASSERT_EQ(6u, orders.size());
  // Three items have 6 orders, so 1000 of each are expected. The usual spread is about 29, and 200
  // is nearly seven times that, so a fair shuffle hardly ever fails.
  for (const auto& [order, count] : orders) EXPECT_NEAR(1000, count, 200);
}

TEST(GUID, DiffersWithinOneMillisecond) {
  std::set<std::string> ids;
  for (int i = 0; i < 1000; ++i) ids.insert(GUID::Create());
  EXPECT_EQ(1000u, ids.size());
  const std::string id = *ids.begin();
  ASSERT_EQ(36u, id.size());
  // Hyphens stand after 8, 4, 4 and 4 digits. The search begins at i, so finding i itself means
  // that this character is an upper-case hexadecimal digit.
  for (size_t i = 0; i < id.size(); ++i)
    EXPECT_TRUE(i == 8 || i == 13 || i == 18 || i == 23 ? id[i] == '-'
                                                        : id.find_first_of("0123456789ABCDEF", i) == i);
}

TEST(WrappedText, ComesBack) {
  for (const std::string text : {"", "a text & 100%"}) EXPECT_EQ(text, UnwrapText(WrapText(text)));
  EXPECT_THROW(UnwrapText("no Base64!"), std::invalid_argument);
}

// Like Berlin: the clocks go from 2 to 3 on 31 March 2024 and from 3 to 2 on 27 October.
class DateUtilTest : public testing::Test {
 protected:
  DateUtilTest() {
    Machine::Current().utcOffsetMs = [](int64_t ms) {
      // Both changes happen at 1:00 UTC: that is 2:00 by winter time in March and 3:00 by summer
      // time in October.
      const bool isSummer = ms >= FromUtc({2024, 2, 31, 1}).ms && ms < FromUtc({2024, 9, 27, 1}).ms;
      return int64_t(isSummer ? 2 : 1) * 3600000;
    };
  }
};

TEST_F(DateUtilTest, DaysAndMonthsKeepTheTimeOnTheWall) {
  const Date noon = FromLocal({2024, 2, 30, 12});
  EXPECT_EQ(FromLocal({2024, 2, 31, 12}), DateUtil::AddDays(noon, 1));
  // The night loses an hour, so a day later at noon is 23 hours away.
  EXPECT_EQ(23 * 3600000, DateUtil::AddDays(noon, 1).ms - noon.ms);
  const Date late = FromLocal({2024, 9, 26, 23, 30});
  // This day has 25 hours; adding 24 would end at 22:30.
  EXPECT_EQ(FromLocal({2024, 9, 27, 23, 30}), DateUtil::AddDays(late, 1));
  // A day that the month lacks becomes its last one: 31 January gives 29 February, and 13 months
  // before 30 March 2024 is 28 February 2023.
  EXPECT_EQ(FromLocal({2024, 1, 29, 8}), DateUtil::AddMonths(FromLocal({2024, 0, 31, 8}), 1));
  EXPECT_EQ(FromLocal({2023, 1, 28}), DateUtil::AddMonths(FromLocal({2024, 2, 30}), -13));
  EXPECT_EQ(FromLocal({2025, 1, 28}), DateUtil::SetYear(FromLocal({2024, 1, 29}), 2025));
}

TEST_F(DateUtilTest, FindsStartsAndEnds) {
  const Date date = FromLocal({2024, 1, 7, 15, 30});  // a Wednesday
  EXPECT_EQ(FromLocal({2024, 1, 7}), DateUtil::GetStartOfDay(date));
  // The week begins on Sunday, 4 February, and a Sunday is the start of its own week.
  EXPECT_EQ(FromLocal({2024, 1, 4}), DateUtil::GetStartOfWeek(date));
  EXPECT_EQ(DateUtil::GetStartOfWeek(date), DateUtil::GetStartOfWeek(FromLocal({2024, 1, 4})));
  // An end is the last millisecond before the next start.
  EXPECT_EQ(FromLocal({2024, 1, 11}).ms - 1, DateUtil::GetEndOfWeek(date).ms);
  EXPECT_EQ(FromLocal({2024, 2, 1}).ms - 1, DateUtil::GetEndOfMonth(date).ms);
  EXPECT_EQ(FromLocal({2025, 0, 1}).ms - 1, DateUtil::GetEndOfYear(date).ms);
  EXPECT_TRUE(DateUtil::IsLeapYear(date));
}

TEST_F(DateUtilTest, FieldsRollOverAndGreenwichIsNear) {
  // A Sunday, one second short of July, so that a small step carries through minute, hour, day and
  // month.
  const Date date = FromLocal({2024, 5, 30, 23, 59, 59, 5});
  const std::pair<Date, DateFields> cases[] = {
      {DateUtil::SetDay(date, 31), {2024, 6, 1, 23, 59, 59, 5}},
      {DateUtil::SetHours(date, 25), {2024, 6, 1, 1, 59, 59, 5}},
      {DateUtil::SetMinutes(date, -1), {2024, 5, 30, 22, 59, 59, 5}},
      {DateUtil::SetSeconds(date, 0), {2024, 5, 30, 23, 59, 0, 5}},
      {DateUtil::SetMilliseconds(date, 1000), {2024, 6, 1}},
      {DateUtil::AddMilliseconds(date, 995), {2024, 6, 1}},
      {DateUtil::GetUTCDate(date), {2024, 5, 30, 21, 59, 59, 5}},
      {DateUtil::GetDateForOffset(date, 60), {2024, 6, 1, 0, 59, 59, 5}},
      {DateUtil::GetUTCStartOfDay(date), {2024, 5, 30, 2}},
      {DateUtil::GetUTCEndOfDay(date), {2024, 6, 1, 1, 59, 59, 999}},
  };
  // The UTC date is the moment moved so that its local fields read as Greenwich does: 23:59
  // becomes 21:59. The UTC day, though, is a real moment: its start at 0:00 UTC is 2:00 here. An
  // offset of 60 moves the date on by an hour.
  for (const auto& [got, want] : cases) EXPECT_EQ(FromLocal(want), got);
  DateUtil::SetNowFactory([=] { return date; });
  // The code is that of the present moment, which the factory has put into summer: two hours.
  EXPECT_EQ("GMT+0200", DateUtil::GetLocalTimeZoneCode());
  EXPECT_TRUE(DateUtil::IsWeekEnd(date) && DateUtil::IsWeekDay(DateUtil::AddDays(date, 1)));
}

// The clocks go from midnight to one: that day begins at one.
TEST(Date, SomeDaysHaveNoMidnight) {
  Machine::Current().utcOffsetMs = [](int64_t ms) {
    return (ms < FromUtc({2025, 8, 7, 4}).ms ? -4 : -3) * int64_t(3600000);
  };
  // 4:00 UTC would be midnight at -4 hours, but the new offset of -3 already holds, so the wall
  // shows 1:00.
  const Date begin = FromUtc({2025, 8, 7, 4});
  EXPECT_EQ(begin, DateUtil::GetStartOfDay(DateUtil::AddHours(begin, 15)));
  // Half past midnight does not exist on the next day; it becomes 1:30, 30 minutes after the day's
  // begin.
  EXPECT_EQ(begin.ms + 30 * 60000, DateUtil::AddDays(FromLocal({2025, 8, 6, 0, 30}), 1).ms);
}

TEST_F(DateUtilTest, DifferencesRoundUp) {
  const Date date = {0};
  // 36 hours are 1.5 days and give 2, while -1.5 gives -1: always up, not away from zero.
  EXPECT_EQ(2, DateUtil::GetDaysDiff(date, DateUtil::AddHours(date, 36)));
  EXPECT_EQ(-1, DateUtil::GetDaysDiff(date, DateUtil::AddHours(date, -36)));
  EXPECT_EQ(0, DateUtil::GetDaysDiff(date, date));
  EXPECT_EQ(1.5, DateUtil::GetSecondsDiffN(date, {1500}));
}

TEST_F(DateUtilTest, ReadsSerialNumbersAndTexts) {
  EXPECT_EQ(FromLocal({1970, 0, 1}), DateUtil::DateFromExcel(25569));
  // The whole part counts days and the fraction is the time of day: .5 is noon, by the local
  // clock.
  EXPECT_EQ(FromLocal({2024, 5, 1, 12}), DateUtil::DateFromExcel(45444.5));
  EXPECT_EQ(FromUtc({2014, 2, 5, 7, 8, 9}), DateUtil::ParseUTC("at 2014-03-05 07:08:09 or so"));
  Machine::Current().wallMs = [] { return 77; };
  DateUtil::SetNowFactory([] { return Date{5}; });
  // A date without a time is not read. The result is then the machine's clock, 77, not the
  // replaced present of 5, and one line is logged.
  EXPECT_EQ(Date{77}, DateUtil::ParseUTC("2014-03-05"));
  EXPECT_EQ(1u, Log::Entries().size());
  EXPECT_EQ(Date{5}, DateUtil::Now());
}
