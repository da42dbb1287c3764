#pragma once
#include <limits>

namespace rt {

// A moment: milliseconds since 1970, UTC. It may be none.
struct Date {
    double ms = std::numeric_limits<double>::quiet_NaN();

    bool isNone() const { return ms != ms; }
    bool operator==(const Date& other) const { return ms == other.ms || (isNone() && other.isNone()); }
};

}  // namespace rt
