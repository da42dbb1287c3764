#pragma once
#include <limits>

#include "runtime/value/Ms.hpp"

namespace rt {

// A point in time, as milliseconds since 1970 in UTC. A default Date is none: comparisons by < and > are then false.
struct Date {
    Ms ms{std::numeric_limits<double>::quiet_NaN()};

    bool isNone() const { return ms != ms; }
    bool operator==(const Date& other) const { return ms == other.ms || (isNone() && other.isNone()); }
    auto operator<=>(const Date& other) const { return ms <=> other.ms; }
    Ms operator-(const Date& other) const { return ms - other.ms; }
    Date operator+(Ms time) const { return {ms + time}; }
    Date operator-(Ms time) const { return {ms - time}; }
};

}  // namespace rt
