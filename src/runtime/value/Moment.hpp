#pragma once
#include <cstdint>

namespace rt {

// A point in the order in which things happen during this run. Unlike two times, no two moments are the same.
using Moment = std::uint64_t;

inline Moment nextMoment() {  // later than all before it
    static Moment s_last = 0;
    return ++s_last;
}

}  // namespace rt
