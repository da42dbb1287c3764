#pragma once
#include <functional>
#include <string>

namespace kelo {

// Asks the player whether to pay, as a phone's store does before it takes money.
void askToPay(const std::string& price, std::function<void(bool pays)> answered);

}  // namespace kelo
