#pragma once
#include <concepts>
#include <map>

#include "runtime/value/Xml.hpp"

namespace slots {

// The texts of one game. Texts that are missing in the chosen language are shown in English.
class SlotGameLocale : public rt::Object {
public:
    // The document has an element for each language.
    explicit SlotGameLocale(const rt::Xml::Node& document, std::string_view language = "language_EN");

    using Tokens = std::map<std::string, std::string>;  // {"coins", "50"} replaces "{coins}" in a text
    // Returns the key if there is no text for it.
    std::string getCopy(const std::string& key, const Tokens& tokens = {}) const;

    // Puts the first of these texts in the place of "%1", the second in that of "%2" and so on, each only once.
    template <std::convertible_to<std::string>... Texts>
    requires(sizeof...(Texts) > 0) std::string getCopy(const std::string& key, const Texts&... texts)
    const { return getCopyWith(key, {texts...}); }

private:
    void add(const rt::Xml::Node& language);
    std::string getCopyWith(const std::string& key, const std::vector<std::string>& texts) const;

    std::map<std::string, std::string> _texts;
};

struct SlotsGameCopyKeys {  // the engine's texts; the first one is only for games
    static constexpr auto HELLO_USER = "SlotsGameCopyKeys::HELLO_USER";
    static constexpr auto BIG_WIN = "SlotsGameCopyKeys::BIG_WIN";
    static constexpr auto GOOD_LUCK = "SlotsGameCopyKeys::GOOD_LUCK";
    static constexpr auto WIN = "SlotsGameCopyKeys::WIN";  // contains {coins}
    static constexpr auto NO_WIN = "SlotsGameCopyKeys::NO_WIN";
    static constexpr auto CHOOSE_LINES = "SlotsGameCopyKeys::CHOOSE_LINES";
    static constexpr auto COIN_SIZES = "SlotsGameCopyKeys::COIN_SIZES";
};

}  // namespace slots
