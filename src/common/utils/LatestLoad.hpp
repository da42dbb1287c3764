#pragma once
#include <algorithm>

#include "runtime/value/Moment.hpp"

namespace kelo {

// Loads of the same data may end in another order than they began. Only those are news that no later one has overtaken.
class LatestLoad {
public:
    bool isNews(rt::Moment begun) { return begun == (_begun = std::max(_begun, begun)); }

private:
    rt::Moment _begun = 0;
};

}  // namespace kelo
