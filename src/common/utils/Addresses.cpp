#include "common/utils/Addresses.hpp"

#include <algorithm>
#include <cctype>

#include "common/logger/Log.hpp"
#include "runtime/net/Address.hpp"

namespace kelo {

namespace {

// Removes the text before the first character of `marks` from `rest` and returns it.
std::string take(std::string_view& rest, std::string_view marks) {
    std::size_t end = std::min(rest.find_first_of(marks), rest.size());
    std::string taken(rest.substr(0, end));
    rest.remove_prefix(end);
    return taken;
}

std::string decoded(std::string_view text) {
    std::string result(text);
    std::replace(result.begin(), result.end(), '+', ' ');
    return rt::http::percentDecoded(result);
}

bool namesScheme(std::string_view text) {
    return !text.empty() &&
           std::all_of(text.begin(), text.end(), [](unsigned char c) { return std::isalpha(c) || c == '.'; });
}

}  // namespace

MobileURI::MobileURI(rt::String source) : _source(std::move(source)) {
    std::string_view rest = _source;
    if (std::size_t colon = rest.find(':'); colon != rest.npos && namesScheme(rest.substr(0, colon))) {
        scheme = rest.substr(0, colon);
        rest.remove_prefix(colon + 1);
    }
    if (rest.starts_with("//")) {
        rest.remove_prefix(2);
        authority = take(rest, "/?#");
    }
    path = take(rest, "?#");
    if (rest.starts_with('?')) query = take(rest, "#").substr(1);
    if (rest.starts_with('#')) fragment = rest.substr(1);
}

std::vector<std::pair<std::string, std::string>> MobileURI::queryValues() const {
    std::vector<std::pair<std::string, std::string>> values;
    for (std::string_view rest = query; !rest.empty();
         rest.remove_prefix(std::min<std::size_t>(1, rest.size()))) {
        std::string pair = take(rest, "&");
        std::size_t equals = std::min(pair.find('='), pair.size());
        std::string_view value = std::string_view(pair).substr(std::min(equals + 1, pair.size()));
        values.emplace_back(decoded(std::string_view(pair).substr(0, equals)), decoded(value));
    }
    return values;
}

rt::String MobileURI::queryValue(std::string_view name) const {
    for (auto& [known, value] : queryValues())
        if (known == name) return value;
    return {};
}

std::string URLUtils::setUrlProtocol(std::string_view url, std::string_view protocol) {
    if (url.starts_with(protocol)) return std::string(url);
    if (std::size_t slashes = url.find("//"); slashes != url.npos)
        return std::string(protocol).append(url.substr(slashes + 2));
    std::string shown = url.empty() ? "" : ". [" + std::string(url) + "]";
    Log::getLogger("kelo.URLUtils").warning("Invalid Url format" + shown);
    return std::string(url);
}

std::string keloProfileIdToPlatformId(std::string_view profileId) {
    return std::string(profileId.substr(profileId.rfind('|') + 1));
}

}  // namespace kelo
