/*
 * Formats the message of a fault and converts offsets in a text to line numbers.
 */
#include "Fault.hpp"

#include <algorithm>

namespace assetc {

Fault::Fault(const Place& place, const std::string& name, const std::string& what)
    : std::runtime_error(place.file + ":" + std::to_string(place.line) + ": " + name + ": " + what) {}

int lineAt(const std::string& text, size_t offset) {
    const auto end = text.begin() + static_cast<ptrdiff_t>(std::min(offset, text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

}  // namespace assetc
