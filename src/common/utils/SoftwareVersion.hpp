#pragma once
#include <compare>
#include <string>
#include <string_view>

namespace kelo {

// A version "major.minor.revision", compared number by number. A missing or unreadable number counts as 0.
class SoftwareVersion {
public:
    explicit SoftwareVersion(std::string_view version);

    const std::string& version() const { return _version; }  // as it was given
    // Nothing in the app asks for the single numbers yet: it compares versions.
    int majorVersion() const { return _numbers[0]; }
    int minorVersion() const { return _numbers[1]; }
    int revision() const { return _numbers[2]; }

    bool operator==(const SoftwareVersion& other) const { return (*this <=> other) == 0; }
    std::strong_ordering operator<=>(const SoftwareVersion& other) const;

private:
    std::string _version;
    int _numbers[3] = {};
};

}  // namespace kelo
