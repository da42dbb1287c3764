#pragma once
#include <concepts>
#include <map>

#include "runtime/value/Xml.hpp"

namespace slots {

// The texts of one game. What the chosen language lacks is taken from the English ones.
class SlotGameLocale : public rt::Object {
public:
    // The document has an element for each language.
    explicit SlotGameLocale(const rt::Xml::Node& document, std::string_view language = "language_EN");

    using Tokens = std::map<std::string, std::string>;  // {"coins", "50"} stands where a text has "{coins}"
    std::string getCopy(const std::string& key, const Tokens& tokens = {}) const;  // without a text: the key

    // By their place: the first stands where a text has "%1", once.
    template <std::convertible_to<std::string>... Texts>
    requires(sizeof...(Texts) > 0) std::string getCopy(const std::string& key, const Texts&... texts)
    const { return getCopyWith(key, {texts...}); }

private:
    void add(const rt::Xml::Node& language);
    std::string getCopyWith(const std::string& key, const std::vector<std::string>& texts) const;

    std::map<std::string, std::string> _texts;
};

struct SlotsGameCopyKeys {  // the texts that the engine shows; the first two are for games
    static constexpr auto HELLO_USER = "SlotsGameCopyKeys::HELLO_USER";
    static constexpr auto BIG_WIN = "SlotsGameCopyKeys::BIG_WIN";
    static constexpr auto GOOD_LUCK = "SlotsGameCopyKeys::GOOD_LUCK";
    static constexpr auto WIN = "SlotsGameCopyKeys::WIN";  // {coins}
    static constexpr auto NO_WIN = "SlotsGameCopyKeys::NO_WIN";
    static constexpr auto CHOOSE_LINES = "SlotsGameCopyKeys::CHOOSE_LINES";
    static constexpr auto COIN_SIZES = "SlotsGameCopyKeys::COIN_SIZES";
};

}  // namespace slots
