#include "util/Date.h"

#include <algorithm>

#include "util/Machine.h"

namespace util {

constexpr int64_t kDay = 24 * 60 * 60 * 1000;

static int64_t FloorDiv(int64_t a, int64_t b) { return a / b - (a % b < 0 ? 1 : 0); }

// Days since 1970 of a civil date; years begin in March here, so that a leap day comes last.
static int64_t DaysOf(int64_t year, int64_t month, int64_t day) {
  year += FloorDiv(month, 12);
  month -= 12 * FloorDiv(month, 12);
  if (month < 2) --year;
  const int64_t era = FloorDiv(year, 400), yearOfEra = year - era * 400;
  const int64_t dayOfYear = (153 * ((month + 10) % 12) + 2) / 5;
  return era * 146097 + yearOfEra * 365 + yearOfEra / 4 - yearOfEra / 100 + dayOfYear - 719468 + day - 1;
}

DateFields UtcFields(Date date) {
  const int64_t days = FloorDiv(date.ms, kDay);
  const int rest = int(date.ms - days * kDay);
  const int64_t shifted = days + 719468, era = FloorDiv(shifted, 146097), dayOfEra = shifted - era * 146097;
  const int64_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
  const int64_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
  const int64_t fromMarch = (5 * dayOfYear + 2) / 153;
  DateFields f;
  f.month = int((fromMarch + 2) % 12);
  f.year = int(yearOfEra + era * 400 + (f.month < 2 ? 1 : 0));
  f.day = int(dayOfYear - (153 * fromMarch + 2) / 5 + 1);
  f.hours = rest / 3600000;
  f.minutes = rest / 60000 % 60;
  f.seconds = rest / 1000 % 60;
  f.milliseconds = rest % 1000;
  f.weekday = int((days % 7 + 11) % 7);
  return f;
}

Date FromUtc(const DateFields& f) {
  return {DaysOf(f.year, f.month, f.day) * kDay + f.hours * int64_t(3600000) + f.minutes * int64_t(60000) +
          f.seconds * int64_t(1000) + f.milliseconds};
}

DateFields LocalFields(Date date) { return UtcFields({date.ms + Machine::Current().utcOffsetMs(date.ms)}); }

Date FromLocal(const DateFields& fields) {
  const int64_t local = FromUtc(fields).ms;
  const auto& offset = Machine::Current().utcOffsetMs;
  const int64_t guess = local - offset(local);  // right but near a change of the clocks
  const int64_t better = local - offset(guess);
  const bool exists = better + offset(better) == local;
  return {exists ? better : std::max(guess, better)};  // what the clocks leave out comes after the change
}

Date Date::OnDevice() { return {Machine::Current().wallMs()}; }

}  // namespace util
