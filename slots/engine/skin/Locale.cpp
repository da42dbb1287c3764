#include "slots/engine/skin/Locale.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"

namespace slots {

SlotGameLocale::SlotGameLocale(const rt::Xml::Node& document, std::string_view language) {
    add(document.child("language_EN"));
    add(document.child(language));
}

void SlotGameLocale::add(const rt::Xml::Node& language) {
    if (!language) return;
    for (const rt::Xml::Node& text : language.children())
        if (const std::string copy = text.text(); !copy.empty()) _texts[text.attribute("id")] = copy;
}

std::string SlotGameLocale::getCopy(const std::string& key, const Tokens& tokens) const {
    auto found = _texts.find(key);
    if (found == _texts.end())
        found = _texts.find("SlotsGameCopyKeys::" + key);  // a row of the game's copy.tsv
    if (found == _texts.end()) {
        kelo::Log::getLogger("l10n").warning("Missing locale key: " + key + " (copy.tsv)");
        return key;
    }
    std::string copy = kelo::StringTools::replace(found->second, "&#10;", "\n");
    for (const auto& [name, value] : tokens) copy = kelo::StringTools::replace(copy, "{" + name + "}", value);
    return copy;
}

std::string SlotGameLocale::getCopyWith(const std::string& key, const std::vector<std::string>& texts) const {
    std::string copy = getCopy(key);
    for (std::size_t place = texts.size(); place > 0; --place) {  // %12 before %1
        const std::string token = "%" + std::to_string(place);
        if (const std::size_t at = copy.find(token); at != copy.npos)
            copy.replace(at, token.size(), texts[place - 1]);
    }
    return copy;
}

}  // namespace slots
