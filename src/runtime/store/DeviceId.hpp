#pragma once
#include <string>

namespace rt {

std::string storedDeviceId();  // random, and the same from then on; a guest's account hangs on it

}  // namespace rt
