#include "model/locale/Locale.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "runtime/object/Error.hpp"

namespace kelo {

namespace {

constexpr std::string_view LINE_BREAK = "&#10;";

std::string translation(const std::string& key) {
    const Locale& locale = Locale::getInstance();
    if (locale.contains(key)) return StringTools::replace(locale.getString(key), LINE_BREAK, "\r");
    Log::getLogger("l10n").warning("Missing locale key: " + key);
    return key;
}

}  // namespace

Locale& Locale::getInstance() {
    static Locale instance;
    return instance;
}

void Locale::addStrings(const rt::Xml::Node& document) {
    for (const rt::Xml::Node& group : document.children("localisedText"))
        for (const rt::Xml::Node& text : group.children("ref")) addString(text.attribute("id"), text.text());
}

const std::string& Locale::getString(const std::string& id) const {
    const std::string* text = _texts.getValue(id);
    if (!text) rt::fail(0, "The Locale string id '" + id + "' does not exist.");
    return *text;
}

std::string withTokens(std::string text, std::initializer_list<Token> tokens) {
    for (const Token& token : tokens)
        text = StringTools::replace(text, "{" + std::string(token.name) + "}", token.value.printed());
    return text;
}

std::string gettext(const std::string& key, std::initializer_list<Token> tokens) {
    return withTokens(translation(key), tokens);
}

std::string gettext(const std::string& key, std::string_view argument) {
    std::string text = translation(key);
    if (std::size_t at = text.find("%1"); at != text.npos) text.replace(at, 2, argument);
    return text;
}

}  // namespace kelo
