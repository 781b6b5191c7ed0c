// A date written by a pattern of repeated letters, in local time: "yyyy-MM-dd HH:mm:ss".
//
//   d dd day, ddd dddd its name     M MM month, MMM MMMM its name     y yy yyyy year     g era
//   h hh hour of twelve, t tt half of the day     H HH hour     m mm minute     s ss second
//   f fraction of the second, F without zeros at its end     z zz zzz offset from UTC
//   \x 'text' % stand for themselves, themselves and nothing
//
// A single letter names a whole pattern, "d" for "MM/dd/yyyy".
#pragma once

#include <string>
#include <string_view>

#include "util/Date.h"

namespace base {

std::string FormatDate(util::Date date, std::string_view pattern);

}  // namespace base
