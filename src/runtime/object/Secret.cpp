#include "runtime/object/Secret.hpp"

#include <sodium.h>

#include <ostream>

namespace rt {

Secret::Secret(Secret&& other) noexcept
    : _text(other._text) {  // moving a short std::string would leave its characters behind
    other.wipe();
}

Secret& Secret::operator=(Secret other) noexcept {
    _text.swap(other._text);
    return *this;
}

bool Secret::operator==(const Secret& other) const {
    return _text.size() == other._text.size() &&
           !sodium_memcmp(_text.data(), other._text.data(), _text.size());
}

void Secret::wipe() {
    sodium_memzero(_text.data(), _text.size());
    _text.clear();
}

std::ostream& operator<<(std::ostream& out, const Secret&) {
    return out << "[secret]";
}

}  // namespace rt
