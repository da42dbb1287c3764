#pragma once
#include <string>

namespace rt {

// Creates a random id on first use and returns the same one from then on. It identifies the account of a guest.
std::string storedDeviceId();

}  // namespace rt
