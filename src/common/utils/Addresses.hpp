#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/value/String.hpp"

namespace kelo {

// An address split into its parts. The scheme may contain dots, as in "com.example.app://".
class MobileURI {
public:
    explicit MobileURI(rt::String source = {});

    const rt::String& toSourceString() const { return _source; }
    std::string scheme, authority, path, query, fragment;
    std::vector<std::pair<std::string, std::string>> queryValues() const;  // decoded names and values
    rt::String queryValue(std::string_view name) const;                    // none when it is not there

private:
    rt::String _source;
};

namespace URLUtils {
std::string setUrlProtocol(std::string_view url, std::string_view protocol = "https://");
}

std::string keloProfileIdToPlatformId(std::string_view profileId);  // "Slots|Facebook|1001" gives "1001"

// The browser that hosts the app. On a phone or tablet there is none, and the defaults stay.
struct BrowserDetails {
    std::string appName = "Unknown", appVersion = "0";
};

}  // namespace kelo
