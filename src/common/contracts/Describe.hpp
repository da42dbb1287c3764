#pragma once
#include "runtime/record/Describe.hpp"

// For the sources that describe the servers' records, each of them after its base.

namespace kelo {

template <class... T>
void describeNamed() {  // they travel under their own names
    ((rt::types().add<T>(), rt::aliases().add<T>()), ...);
}

template <class... T>
void describeAnonymous() {  // they travel without one, or only as the base of others
    (rt::types().add<T>(), ...);
}

}  // namespace kelo
