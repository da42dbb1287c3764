#include "common/utils/Dates.hpp"

#include <cctype>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "common/utils/Text.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

namespace {

std::string digits(int number, int length) {
    return StringUtils::padLeft(std::to_string(number), length, "0");
}

std::tm fields(Date date, std::tm* (*convert)(const std::time_t*, std::tm*)) {
    std::time_t seconds = std::time_t(std::floor(date.ms / 1_s));
    std::tm time{};
    convert(&seconds, &time);
    return time;
}

// year/month/day hours:minutes:seconds, in UTC
Date parse(const std::string& text) {
    std::tm time{};
    int end = 0;
    int read = std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d %n", &time.tm_year, &time.tm_mon, &time.tm_mday,
                           &time.tm_hour, &time.tm_min, &time.tm_sec, &end);
    if (read != 6 || std::size_t(end) != text.size()) return {};
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    return {timegm(&time) * 1_s};
}

}  // namespace

namespace DateUtils {

Date now() {
    return {std::floor(rt::wallMs() / 1_ms) * 1_ms};
}

DHMS millisecondsToDHMS(rt::Ms time) {
    double seconds = time / 1_s;
    auto take = [&](double unit) {
        double count = std::floor(seconds / unit);
        seconds -= count * unit;
        return int(count);
    };
    int days = take(86400), hours = take(3600), minutes = take(60);
    return {days, hours, minutes, int(seconds)};
}

std::string formatDateList(const std::vector<double>& values, const std::vector<std::string>& suffixes) {
    std::string text;
    for (std::size_t i = 0; i < values.size() && i < suffixes.size(); ++i)
        if (values[i] != 0) text += rt::numberText(values[i]) + suffixes[i];
    return text;
}

std::string createISO8601Date(Date date) {
    if (date.isNone()) return "0001-01-01T00:00:00Z";
    std::tm time = fields(date, gmtime_r);
    return digits(time.tm_year + 1900, 4) + "-" + digits(time.tm_mon + 1, 2) + "-" + digits(time.tm_mday, 2) +
           "T" + digits(time.tm_hour, 2) + ":" + digits(time.tm_min, 2) + ":" + digits(time.tm_sec, 2) + "Z";
}

Date getISO8601Date(std::string_view text) {
    std::string plain(text);
    for (char& c : plain) c = std::isalpha(static_cast<unsigned char>(c)) ? ' ' : c == '-' ? '/' : c;
    return parse(plain);
}

std::string format(std::string_view pattern, Date date) {
    std::tm time = fields(date, localtime_r);
    std::string year = std::to_string(time.tm_year + 1900), text;
    for (std::size_t i = 0; i < pattern.size(); ++i) switch (char letter = pattern[i]) {
            case 'Y': text += year; break;
            case 'y': text += year.substr(std::min<std::size_t>(2, year.size()), 2); break;
            case 'm': text += digits(time.tm_mon + 1, 2); break;
            case 'n': text += std::to_string(time.tm_mon + 1); break;
            case 'd': text += digits(time.tm_mday, 2); break;
            case 'j': text += std::to_string(time.tm_mday); break;
            case 'H': text += digits(time.tm_hour, 2); break;
            case 'i': text += digits(time.tm_min, 2); break;
            case 's': text += digits(time.tm_sec, 2); break;
            case '\\':  // a literal backslash cannot be written
                while (i < pattern.size() && pattern[i] == '\\') ++i;
                if (i < pattern.size()) text += pattern[i];
                break;
            default: text += letter;
        }
    return text;
}

long long deltaByUnit(Date from, Date to, rt::Ms unit) {
    return from.isNone() || to.isNone() ? 0 : (long long)((to - from) / unit);
}

}  // namespace DateUtils

namespace DateFormatConverter {

std::string convertToNxFormat(std::string_view text) {
    if (text.ends_with('z') || text.ends_with('Z')) text.remove_suffix(1);
    std::string plain(text);
    for (char& c : plain) c = c == '-' ? '/' : c == 'T' || c == 't' ? ' ' : c;
    return plain + " GMT-0000";
}

Date parseGameControlFormat(std::string_view text) {
    std::string_view zone = " GMT-0000";
    if (!text.ends_with(zone)) return {};
    return parse(std::string(text.substr(0, text.size() - zone.size())));
}

}  // namespace DateFormatConverter

}  // namespace kelo
