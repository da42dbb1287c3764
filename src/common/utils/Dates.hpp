#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/value/Date.hpp"

namespace kelo {

using rt::Date;

namespace DateUtils {

inline constexpr rt::Ms MILLISECONDS_IN_A_SECOND = 1_s;
inline constexpr rt::Ms MILLISECONDS_IN_A_MINUTE = 60_s;
inline constexpr rt::Ms MILLISECONDS_IN_AN_HOUR = 3600_s;
inline constexpr rt::Ms MILLISECONDS_IN_A_DAY = 86400_s;

Date now();

struct DHMS {
    int days, hours, minutes, seconds;
};
DHMS millisecondsToDHMS(rt::Ms time);
// Nothing in the app calls this yet. It writes a span of time, say "1 d2 h5 s", and leaves out what is 0.
std::string formatDateList(const std::vector<double>& values,
                           const std::vector<std::string>& suffixes = {" d", " h", " m", " s"});

std::string createISO8601Date(Date date);    // 2015-03-04T12:30:00Z
Date getISO8601Date(std::string_view text);  // none for a text of another form

// Letters stand for fields in local time: Y y m n d j H i s. A backslash makes the next character literal.
std::string format(std::string_view pattern, Date date = now());

long long deltaByUnit(Date from, Date to, rt::Ms unit = 1_ms);  // whole units; 0 when either is none

}  // namespace DateUtils

namespace DateFormatConverter {
Date parseGameControlFormat(std::string_view text);  // 2015/03/04 12:30:00 GMT-0000
// Brings an ISO 8601 date into the form that the function above reads.
std::string convertToNxFormat(std::string_view text);
}  // namespace DateFormatConverter

}  // namespace kelo
