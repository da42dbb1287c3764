#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "common/utils/HashMap.hpp"
#include "runtime/value/Value.hpp"
#include "runtime/value/Xml.hpp"

// Finds the texts that players read, by their keys. A text that has no translation may serve as its own key.

namespace kelo {

class Locale {
public:
    static Locale& getInstance();

    void addString(std::string id, std::string text) { _texts.put(std::move(id), std::move(text)); }
    void addStrings(
        const rt::Xml::Node& document);  // a translation file, whose texts replace those with the same keys
    bool contains(const std::string& id) const { return _texts.containsKey(id); }
    const std::string& getString(const std::string& id) const;  // throws when there is no such text
    void clear() { _texts = {}; }

private:
    Locale() = default;
    HashMap _texts;
};

struct Token {
    std::string_view name;
    rt::Value value;
};

// Replaces "{name}" wherever it stands.
std::string withTokens(std::string text, std::initializer_list<Token> tokens);
// The translation of the key, or the key itself.
std::string gettext(const std::string& key, std::initializer_list<Token> tokens = {});
// Replaces the first "%1".
std::string gettext(const std::string& key, std::string_view argument);

}  // namespace kelo
