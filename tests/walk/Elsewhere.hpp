#pragma once
#include <functional>
#include <string>

// Runs `events` in a copy of this process and returns what they report. Whatever happens there, it leaves this world as
// it is. A test can so follow several ways from the same moment, without going back to the start for each.
std::string elsewhere(const std::function<std::string()>& events);
