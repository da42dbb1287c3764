#pragma once
#include "runtime/record/Describe.hpp"

// Helpers for the sources that describe the servers' records. A record must be described after its base.

namespace kelo {

template <class... T>
void describeNamed() {  // records that carry the name of their class on the wire
    ((rt::types().add<T>(), rt::aliases().add<T>()), ...);
}

template <class... T>
void describeAnonymous() {  // records that are sent without a name, or that only serve as a base
    (rt::types().add<T>(), ...);
}

}  // namespace kelo
