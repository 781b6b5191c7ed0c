// A moment: whole milliseconds since 1970 UTC, and its calendar fields.
#pragma once

#include <cstdint>

namespace util {

struct Date {
  int64_t ms = 0;

  static Date OnDevice();  // the device's clock; game rules ask the server's

  friend bool operator==(Date, Date) = default;
  friend auto operator<=>(Date, Date) = default;
};

// Months count from 0, days from 1, weekdays from Sunday. Out-of-range fields roll over when a date is made.
struct DateFields {
  int year = 1970, month = 0, day = 1, hours = 0, minutes = 0, seconds = 0, milliseconds = 0;
  int weekday = 4;  // only read
};

DateFields UtcFields(Date date);
DateFields LocalFields(Date date);
Date FromUtc(const DateFields& fields);
Date FromLocal(const DateFields& fields);

}  // namespace util
