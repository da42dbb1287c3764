#pragma once

namespace kelo {

// Makes the servers' records known, with their names on the wire. Whoever speaks with the servers does so first.
void describeContracts();

}  // namespace kelo
