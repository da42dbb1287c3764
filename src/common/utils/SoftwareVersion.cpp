#include "common/utils/SoftwareVersion.hpp"

#include <algorithm>

#include "runtime/value/Number.hpp"

namespace kelo {

SoftwareVersion::SoftwareVersion(std::string_view version) : _version(version) {
    for (int& number : _numbers) {
        std::size_t dot = std::min(version.find('.'), version.size());
        number = rt::wrapped(rt::leadingInt(version.substr(0, dot)));
        version.remove_prefix(std::min(dot + 1, version.size()));
    }
}

std::strong_ordering SoftwareVersion::operator<=>(const SoftwareVersion& other) const {
    return std::lexicographical_compare_three_way(std::begin(_numbers), std::end(_numbers),
                                                  std::begin(other._numbers), std::end(other._numbers));
}

}  // namespace kelo
