#include "base/DateUtil.h"

#include "base/text/NumberPattern.h"

namespace base {

struct GameClock {
  std::function<Date()> now = Date::OnDevice;
};

Date DateUtil::Now() { return Context::Of<GameClock>().now(); }
void DateUtil::SetNowFactory(std::function<Date()> clock) { Context::Of<GameClock>().now = std::move(clock); }

Date DateUtil::With(Date date, int DateFields::*field, int value) {
  DateFields fields = LocalFields(date);
  fields.*field = value;
  return FromLocal(fields);
}

static int LengthOfMonth(int year, int month) { return UtcFields(FromUtc({year, month + 1, 0})).day; }

Date DateUtil::AddMonths(Date date, int months) {
  DateFields fields = LocalFields(date);
  fields.month += months;
  fields.day = std::min(fields.day, LengthOfMonth(fields.year, fields.month));
  return FromLocal(fields);
}

Date DateUtil::StartOf(Date date, int day) {
  const DateFields fields = LocalFields(date);
  return FromLocal({fields.year, fields.month, day});
}

Date DateUtil::EndOf(Date date, int day) {
  const DateFields fields = LocalFields(date);
  return FromLocal({fields.year, fields.month, day, 23, 59, 59, 999});
}

int DateUtil::FirstOfWeek(Date date) {
  const DateFields fields = LocalFields(date);
  return fields.day - fields.weekday;
}

int DateUtil::DaysInMonth(Date date) {
  const DateFields fields = LocalFields(date);
  return LengthOfMonth(fields.year, fields.month);
}

Date DateUtil::GetUTCStartOfDay(Date date) {
  const DateFields fields = UtcFields(date);
  return FromUtc({fields.year, fields.month, fields.day});
}

std::string DateUtil::GetLocalTimeZoneCode() {
  const int minutes = int(Machine::Current().utcOffsetMs(Now().ms) / MILLIS_PER_MINUTE);
  const int size = std::abs(minutes);
  return (minutes < 0 ? "GMT-" : "GMT+") + Pad(size / 60 * 100 + size % 60, 4);
}

bool DateUtil::IsLeapYear(Date date) { return LengthOfMonth(LocalFields(date).year, 1) == 29; }

Date DateUtil::DateFromExcel(double serial) {
  const double day = std::trunc(serial);
  const int seconds = int((serial - day) * 86400);
  return FromLocal({1970, 0, 1 + ToInt32(day - 25569), 0, 0, seconds});
}

Date DateUtil::ParseUTC(const std::string& text) {
  constexpr std::string_view form = "0000-00-00 00:00:00";
  const auto fits = [](char c, char wanted) { return wanted == '0' ? c >= '0' && c <= '9' : c == wanted; };
  const auto found = std::search(text.begin(), text.end(), form.begin(), form.end(), fits);
  if (found == text.end()) {
    Log::Err("Failed to ParseUTC s=[" + text + "] error=there is no date in it");
    return Date::OnDevice();
  }
  const auto number = [&](int at, int length) { return LeadingInt({&*found + at, size_t(length)}); };
  return FromUtc({number(0, 4), number(5, 2) - 1, number(8, 2), number(11, 2), number(14, 2), number(17, 2)});
}

}  // namespace base
