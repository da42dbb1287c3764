#pragma once
#include <optional>
#include <string>

namespace rt::http {

// An absolute URL and its parts, in normalized form.
struct Address {
    // Resolves a relative reference against `base`. None when the result is no valid URL.
    static std::optional<Address> read(const std::string& reference, const std::string& base = {});

    bool loopback() const;  // true: requests don't leave the device
    std::string origin() const { return scheme + "://" + host + ":" + port; }

    std::string text, scheme, host, port;
};

std::string percentEncoded(const std::string& text);
std::string percentDecoded(const std::string& text);

}  // namespace rt::http
