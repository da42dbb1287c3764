#pragma once
#include <optional>
#include <string>

namespace rt::http {

// An absolute address, taken apart and in its plain form.
struct Address {
    // A reference is read as seen from `base`; none when it makes no address.
    static std::optional<Address> read(const std::string& reference, const std::string& base = {});

    bool loopback() const;  // never leaves the device
    std::string origin() const { return scheme + "://" + host + ":" + port; }

    std::string text, scheme, host, port;
};

std::string percentEncoded(const std::string& text);
std::string percentDecoded(const std::string& text);

}  // namespace rt::http
