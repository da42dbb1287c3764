/*
 * Wraps libcurl's URL functions so that callers get resolved addresses and their parts as plain
 * strings. Address::read() lets curl parse and normalize a reference and then copies the parts
 * out, and loopback() judges the host found that way. The remaining functions escape and unescape
 * text for use inside a URL.
 */
#include "runtime/net/Address.hpp"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>
#include <memory>

#include "runtime/value/String.hpp"

namespace rt::http {

namespace {

// Copies one part out of the handle and frees curl's own string; a part that is absent gives an
// empty string.
std::string part(CURLU* url, CURLUPart what, unsigned flags = 0) {
    char* text = nullptr;
    if (curl_url_get(url, what, &text, flags) != CURLUE_OK) return {};
    std::string result = text;
    curl_free(text);
    return result;
}

}  // namespace

std::optional<Address> Address::read(const std::string& reference, const std::string& base) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    constexpr unsigned FLAGS = CURLU_NON_SUPPORT_SCHEME | CURLU_URLENCODE | CURLU_ALLOW_SPACE;
    if (!base.empty() && curl_url_set(url.get(), CURLUPART_URL, base.c_str(), FLAGS) != CURLUE_OK) return {};
    if (curl_url_set(url.get(), CURLUPART_URL, reference.c_str(), FLAGS) != CURLUE_OK) return {};
    // The default port is filled in, 443 for https, so origin() is the same whether or not an
    // address spells it out.
    return Address{.text = part(url.get(), CURLUPART_URL),
                   .scheme = part(url.get(), CURLUPART_SCHEME),
                   .host = lowerCase(part(url.get(), CURLUPART_HOST)),
                   .port = part(url.get(), CURLUPART_PORT, CURLU_DEFAULT_PORT)};
}

bool Address::loopback() const {
    return host == "localhost" || host == "[::1]" ||
           (host.starts_with("127.") && host.find_first_not_of("0123456789.") == host.npos);
}

std::string percentEncoded(const std::string& text) {
    char* encoded = curl_easy_escape(nullptr, text.data(), int(text.size()));
    std::string result = encoded;
    curl_free(encoded);
    return result;
}

std::string percentDecoded(const std::string& text) {
    int size = 0;
    char* decoded = curl_easy_unescape(nullptr, text.data(), int(text.size()), &size);
    std::string result(decoded, std::size_t(size));
    curl_free(decoded);
    return result;
}

}  // namespace rt::http
