#pragma once

namespace kelo {

// Registers the records that the app and the servers exchange, with their names on the wire. Call it before
// the first message is read or written.
void describeContracts();

}  // namespace kelo
