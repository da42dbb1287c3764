/*
 * Carries messages between the lobby and a web page as JSON. On the way out the text is escaped
 * for a script's string, then for an address, and loaded into the page as a script. On the way in,
 * read() takes the part of an address behind a marker, undoes the escapes and parses it, and
 * hear() dispatches the result.
 */
#include "features/slot/TesselBridge.hpp"

#include "common/logger/Log.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"

namespace kelo {

namespace {

// encodedUri() leaves both sets as they are, while decodedUri() needs only the first: "%2F" stays,
// "%20" becomes a space.
constexpr std::string_view RESERVED = ";/?:@&=+$,#", PLAIN = "-_.!~*'()";

bool isAlphanumeric(char letter) {
    return (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') ||
           (letter >= 'a' && letter <= 'z');
}

int digitOf(char letter) {
    constexpr std::string_view DIGITS = "0123456789abcdef";
    // Setting bit 0x20 makes a capital small and leaves digits alone: 'B' is 0x42, becomes 0x62
    // and is found at 11.
    const std::size_t digit = DIGITS.find(char(letter | 0x20));
    return digit == DIGITS.npos ? -1 : int(digit);
}

// Decodes a text as a page's decodeURI() does: escapes of reserved characters stay. Nullopt if an escape is damaged.
std::optional<std::string> decodedUri(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            decoded += text[i];
            continue;
        }
        const int high = i + 2 < text.size() ? digitOf(text[i + 1]) : -1,
                  low = i + 2 < text.size() ? digitOf(text[i + 2]) : -1;
        if (high < 0 || low < 0) return {};
        // "%41" gives 4 * 16 + 1 = 65, the letter A. The bytes of a longer UTF-8 character are
        // appended one by one and so form it again.
        const char letter = char(high * 16 + low);
        decoded +=
            RESERVED.find(letter) == RESERVED.npos ? std::string(1, letter) : std::string(text.substr(i, 3));
        i += 2;
    }
    return decoded;
}

// Escapes a text for a script's string in single quotes.
std::string quotedForScript(std::string_view text) {
    std::string quoted;
    for (char letter : text) {
        if (letter == '\\' || letter == '\'') quoted += '\\';
        if (letter == '\n')
            quoted += "\\n";
        else if (letter == '\r')
            quoted += "\\r";
        else
            quoted += letter;
    }
    // These separators, three bytes each in UTF-8, end a line in older JavaScript and would break
    // the string literal.
    for (auto [separator, escape] : {std::pair{"\u2028", "\\u2028"}, {"\u2029", "\\u2029"}})
        for (std::size_t at; (at = quoted.find(separator)) != quoted.npos;) quoted.replace(at, 3, escape);
    return quoted;
}

// A missing marker, a damaged escape or an empty text gives a DEFAULT_ERROR message that quotes
// the address. Broken JSON gives a message without an event, which hear() logs and drops.
TesselMessage read(const std::string& address) {
    constexpr std::string_view MARKER = "://outgoing/";
    const std::size_t at = address.find(MARKER);
    const auto text =
        at == address.npos ? std::nullopt : decodedUri(std::string_view(address).substr(at + MARKER.size()));
    try {
        if (text && !text->empty()) {
            const Value message = rt::json::parse(*text);
            return {message["event"].toText(), message["payload"]};
        }
    } catch (const rt::Error&) { return {}; }
    return {TesselReceiveEvents::DEFAULT_ERROR,
            Value::map({{"errorMessage", "Unable to parse Tessel message. " + rt::quoted(address)}})};
}

}  // namespace

std::string encodedUri(std::string_view text) {
    constexpr const char* DIGITS = "0123456789ABCDEF";
    std::string encoded;
    for (char letter : text) {
        if (isAlphanumeric(letter) || RESERVED.find(letter) != RESERVED.npos ||
            PLAIN.find(letter) != PLAIN.npos) {
            encoded += letter;
            continue;
        }
        // Where char is signed, a byte such as 0xC3 would be negative and index outside DIGITS;
        // unsigned it gives "%C3".
        const auto byte = static_cast<unsigned char>(letter);
        encoded += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
    return encoded;
}

void MobileTesselBridge::init() {
    _page->events.add(NativeWebViewEvent::ON_MONITORED_SCHEME, this, &MobileTesselBridge::hear);
}

void MobileTesselBridge::send(const TesselMessage& message) {
    const std::string text =
        rt::json::write(Value::map({{"event", message.event}, {"payload", message.payload}}));
    // The quotes must be escaped first, as encodedUri() lets a single quote through unchanged.
    _page->loadUrl(encodedUri("javascript:messageProxy.postMessage('" + quotedForScript(text) + "');"));
}

void MobileTesselBridge::hear(NativeWebViewEvent& event) {
    const TesselMessage message = read(event.data);
    if (message.event.empty())
        return logger<MobileTesselBridge>().warning("Invalid message from Tessel slot: " +
                                                    rt::quoted(event.data));
    sigMessage.dispatch(message);
}

}  // namespace kelo
