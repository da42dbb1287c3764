#pragma once
#include "runtime/value/Moment.hpp"

namespace kelo {

// Loads of the same data may end in another order than they began. Only those are news that no later one has overtaken.
class LatestLoad {
public:
    bool isNews(rt::Moment begun) {
        if (begun < _begun) return false;
        _begun = begun;
        return true;
    }

private:
    rt::Moment _begun = 0;
};

}  // namespace kelo
