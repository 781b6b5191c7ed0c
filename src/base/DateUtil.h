// Calendar arithmetic in local time, on a clock that can be replaced: the game's rules ask Now(), which
// follows the server once the game has started.
#pragma once

#include <functional>

#include "util/util.h"

namespace base {

using namespace util;

class DateUtil {
 public:
  static constexpr int MONTHS_PER_YEAR = 12, DAYS_PER_WEEK = 7, HOURS_PER_DAY = 24, MINUTES_PER_HOUR = 60,
                       SECONDS_PER_MINUTE = 60, MILLIS_PER_SECOND = 1000, MILLIS_PER_MINUTE = 60000,
                       MILLIS_PER_HOUR = 3600000, MILLIS_PER_DAY = 86400000;

  static Date Now();
  static Date GetYesterday() { return AddDays(Now(), -1); }
  static Date GetTomorrow() { return AddDays(Now(), 1); }
  static void SetNowFactory(std::function<Date()> clock);

  // The same local time on another day; a day that the month doesn't have becomes its last.
  static Date AddDays(Date date, int days) { return SetDay(date, LocalFields(date).day + days); }
  static Date AddWeeks(Date date, int weeks) { return AddDays(date, weeks * DAYS_PER_WEEK); }
  static Date AddMonths(Date date, int months);
  static Date AddYears(Date date, double years) { return AddMonths(date, ToInt32(years * MONTHS_PER_YEAR)); }
  static Date SetMonth(Date date, int month) { return AddMonths(date, month - LocalFields(date).month); }
  static Date SetYear(Date date, int year) { return AddYears(date, year - LocalFields(date).year); }

  // One local field is another; what is too much for it goes into the next larger one.
  static Date SetDay(Date date, int day) { return With(date, &DateFields::day, day); }
  static Date SetHours(Date date, int hours) { return With(date, &DateFields::hours, hours); }
  static Date SetMinutes(Date date, int minutes) { return With(date, &DateFields::minutes, minutes); }
  static Date SetSeconds(Date date, int seconds) { return With(date, &DateFields::seconds, seconds); }
  static Date SetMilliseconds(Date date, int ms) { return With(date, &DateFields::milliseconds, ms); }

  // So much later, whatever the clocks on the wall do.
  static Date AddHours(Date date, int hours) { return {date.ms + int64_t(hours) * MILLIS_PER_HOUR}; }
  static Date AddMinutes(Date date, int minutes) { return {date.ms + int64_t(minutes) * MILLIS_PER_MINUTE}; }
  static Date AddSeconds(Date date, int seconds) { return {date.ms + int64_t(seconds) * MILLIS_PER_SECOND}; }
  static Date AddMilliseconds(Date date, int ms) { return {date.ms + ms}; }

  // Moved so that its local fields show the time in Greenwich, or at another offset from the given one.
  static Date GetUTCDate(Date date) { return FromLocal(UtcFields(date)); }
  static Date GetDateForOffset(Date date, int offsetMinutes) { return AddMinutes(date, offsetMinutes); }
  static std::string GetLocalTimeZoneCode();  // "GMT+0100"

  static Date GetStartOfDay(Date date) { return StartOf(date, LocalFields(date).day); }
  static Date GetStartOfWeek(Date date) { return StartOf(date, FirstOfWeek(date)); }
  static Date GetStartOfMonth(Date date) { return StartOf(date, 1); }
  static Date GetStartOfYear(Date date) { return FromLocal({LocalFields(date).year}); }
  // The last millisecond.
  static Date GetEndOfDay(Date date) { return EndOf(date, LocalFields(date).day); }
  static Date GetEndOfWeek(Date date) { return EndOf(date, FirstOfWeek(date) + DAYS_PER_WEEK - 1); }
  static Date GetEndOfMonth(Date date) { return EndOf(date, DaysInMonth(date)); }
  static Date GetEndOfYear(Date date) { return FromLocal({LocalFields(date).year, 11, 31, 23, 59, 59, 999}); }
  static Date GetUTCStartOfDay(Date date);
  static Date GetUTCEndOfDay(Date date) { return {GetUTCStartOfDay(date).ms + MILLIS_PER_DAY - 1}; }

  // From start to end, rounded up.
  static int GetDaysDiff(Date start, Date end) { return int(Units(start, end, MILLIS_PER_DAY)); }
  static int GetHoursDiff(Date start, Date end) { return int(Units(start, end, MILLIS_PER_HOUR)); }
  static int GetMinutesDiff(Date start, Date end) { return int(Units(start, end, MILLIS_PER_MINUTE)); }
  static double GetSecondsDiff(Date start, Date end) { return Units(start, end, MILLIS_PER_SECOND); }
  static double GetSecondsDiffN(Date start, Date end) {  // not rounded
    return double(end.ms - start.ms) / MILLIS_PER_SECOND;
  }

  static bool IsSameDay(Date a, Date b) { return GetStartOfDay(a) == GetStartOfDay(b); }
  static bool IsWeekEnd(Date date) { return LocalFields(date).weekday % 6 == 0; }
  static bool IsWeekDay(Date date) { return !IsWeekEnd(date); }
  static bool IsLeapYear(Date date);

  // The day number of spreadsheets, in which 25569 is the first day of 1970; its fraction is the time of day.
  static Date DateFromExcel(double serial);
  // The first "2014-03-05 07:08:09" in a text. The device's time, and an error in the log, when there is
  // none.
  static Date ParseUTC(const std::string& text);

 private:
  static Date With(Date date, int DateFields::*field, int value);
  static Date StartOf(Date date, int day);
  static Date EndOf(Date date, int day);
  static int FirstOfWeek(Date date);
  static int DaysInMonth(Date date);
  static double Units(Date start, Date end, int ms) { return std::ceil(double(end.ms - start.ms) / ms); }
};

}  // namespace base
