#include "Check.hpp"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

#include "Catalogue.hpp"
#include "Files.hpp"
#include "Json.hpp"
#include "Skin.hpp"
#include "Slot.hpp"
#include "Sound.hpp"
#include "Table.hpp"

namespace assetc {
namespace {

using Names = std::set<std::string>;

class Findings {
public:
    void add(const Place& place, const std::string& name, const std::string& what) {
        const std::string line = Fault(place, name, what).what();
        if (std::find(lines.begin(), lines.end(), line) == lines.end()) lines.push_back(line);
    }

    std::vector<std::string> lines;
};

// Checks a list of textures that is given by the beginning of their names. There must be at least one, only numbers
// may follow the prefix, and no number may be missing. Returns an empty text if nothing is wrong.
std::string faultOfPrefix(const std::string& prefix, const Names& textures) {
    std::vector<std::string> endings;
    for (auto name = textures.lower_bound(prefix); name != textures.end() && name->starts_with(prefix);
         ++name) {
        endings.push_back(name->substr(prefix.size()));
    }
    if (endings.empty()) return "no texture begins so";
    if (endings.size() == 1 && endings[0].empty()) return {};
    int expected = 0;
    for (std::string ending : endings) {
        if (ending.starts_with("_")) ending.erase(0, 1);
        const bool isNumber = !ending.empty() && std::all_of(ending.begin(), ending.end(),
                                                             [](unsigned char c) { return std::isdigit(c); });
        if (!isNumber) return "takes a stranger, " + prefix + ending;
        const int number = std::stoi(ending);
        if (expected > 0 && number != expected) return "has a gap before " + prefix + ending;
        expected = number + 1;
    }
    return {};
}

// The names that skins may use in one layout.
struct Known {
    Names textures, styles, buttons, families;
};

class SkinCheck {
public:
    SkinCheck(const std::filesystem::path& assets, const std::string& layout, Findings& findings)
        : folder(assets / "skin"), findings(findings) {
        for (const Texture& texture : readCatalogue(assets / "textures.tsv", layout).textures) {
            if (texture.set != "static") known.textures.insert(texture.name);
        }
        const Json families = readJson(assets / "fonts.json").at("families");
        for (const auto& [family, file] : families.items()) known.families.insert(family);
        fonts = forLayout(readJson(folder / "fonts.json"), layout);
        buttons = readJson(folder / "buttons.json");
        components = forLayout(readJson(folder / "components.json"), layout).at("component-skins");
        for (const auto& [name, style] : fonts.items()) known.styles.insert(name);
        for (const auto& [name, skin] : buttons.items()) known.buttons.insert(name);
    }

    void run() {
        for (const auto& [name, style] : fonts.items()) {
            const std::string family = style.at("name");
            if (!known.families.contains(family))
                report("fonts.json", name, "there is no font family '" + family + "'");
        }
        for (const auto& [name, skin] : buttons.items()) checkButton(name, skin);
        for (const auto& [name, entry] : components.items()) checkComponent(name, entry);
    }

private:
    void checkButton(const std::string& name, const Json& skin) {
        for (const char* part : {"left", "middle"}) {
            if (!skin.contains(part) || !skin.at(part).contains("idle"))
                report("buttons.json", name, std::string("has no idle ") + part + " part");
        }
        if (skin.contains("outline") && !isColour(skin.at("outline")))
            report("buttons.json", name, "its outline is no colour");
        for (const auto& [part, states] : skin.items()) {
            if (part == "outline") continue;
            for (const auto& [state, texture] : states.items()) {
                if (!known.textures.contains(texture))
                    report("buttons.json", name, "there is no texture '" + texture.get<std::string>() + "'");
            }
        }
    }

    void checkComponent(const std::string& name, const Json& entry) {
        Names seen{name};
        for (const Json* base = &entry; base->contains("_b");) {
            const std::string next = base->at("_b");
            if (!components.contains(next))
                return report("components.json", name, "there is no base entry '" + next + "'");
            if (!seen.insert(next).second) return report("components.json", name, "is its own base");
            base = &components.at(next);
        }
        for (const auto& [field, value] : entry.items()) {
            if (field == "_b") continue;
            const std::string fault = faultOf(value);
            if (!fault.empty()) report("components.json", name, field + ": " + fault);
        }
    }

    std::string faultOf(const Json& field) const {
        if (!field.is_object() || !field.contains("_t") || !field.contains("v"))
            return "has no type and value";
        const std::string type = field.at("_t");
        const Json& value = field.at("v");
        if (type == "uint" && value.is_number_unsigned()) return {};
        if (type == "int" || type == "Number") return value.is_number() ? "" : "is no number";
        if (type == "Boolean") return value.is_boolean() ? "" : "is neither true nor false";
        if (!value.is_string()) return "is no text";
        const std::string text = value;
        if (type == "String") return faultOfTexture(text);
        if (type == "uint") return isColour(text) ? "" : "'" + text + "' is no colour";
        const auto parts = split(text, ',');
        if (type == "Point" || type == "Rectangle")
            return areNumbers(parts, type == "Point" ? 2 : 4) ? "" : "'" + text + "' is no " + type;
        if (type == "ButtonSkins") return faultOfName(known.buttons, text, "button skin");
        if (type == "FontStyle") return faultOfStyle(parts, 0);
        if (type != "ButtonStyle") return "there is no type '" + type + "'";
        const std::string fault = faultOfName(known.buttons, parts[0], "button skin");
        if (!fault.empty() || parts.size() < 2) return fault;
        return areNumbers({parts[1]}, 1) ? faultOfStyle(parts, 2) : "'" + parts[1] + "' is no width";
    }

    // A text with a slash is the name of a texture or, for a panel, the beginning of the names of its parts.
    std::string faultOfTexture(const std::string& text) const {
        const auto found = known.textures.lower_bound(text);
        const bool isKnown = found != known.textures.end() && found->starts_with(text);
        return isKnown || text.find('/') == std::string::npos ? "" : "there is no texture '" + text + "'";
    }

    // The parts are style, size, colour and alignment; all but the first are optional.
    std::string faultOfStyle(const std::vector<std::string>& parts, size_t first) const {
        if (parts.size() <= first) return {};
        const std::string fault = faultOfName(known.styles, parts[first], "font style");
        if (!fault.empty()) return fault;
        if (parts.size() > first + 1 && !parts[first + 1].empty() && !areNumbers({parts[first + 1]}, 1))
            return "'" + parts[first + 1] + "' is no font size";
        if (parts.size() > first + 2 && !isColour(parts[first + 2]))
            return "'" + parts[first + 2] + "' is no colour";
        return {};
    }

    static std::string faultOfName(const Names& names, const std::string& name, const std::string& kind) {
        return names.contains(name) ? "" : "there is no " + kind + " '" + name + "'";
    }

    static bool isColour(const std::string& text) {
        const bool isHexadecimal = text.find_first_not_of("0123456789ABCDEFabcdef", 2) == std::string::npos;
        return text.size() == 8 && text.starts_with("0x") && isHexadecimal;
    }

    static bool areNumbers(const std::vector<std::string>& parts, size_t count) {
        const auto isNumber = [](const std::string& part) {
            char* end = nullptr;
            std::strtod(part.c_str(), &end);
            return !part.empty() && *end == 0;
        };
        return parts.size() == count && std::all_of(parts.begin(), parts.end(), isNumber);
    }

    void report(const std::string& file, const std::string& name, const std::string& what) {
        findings.add(placeOf(folder / file, '"' + name + "\":"), name, what);
    }

    std::filesystem::path folder;
    Findings& findings;
    Known known;
    Json fonts, buttons, components;
};

// A constant that isn't the name of a texture is the prefix of a sequence, unless it has a token that the code fills
// in.
void checkConstants(const std::filesystem::path& assets, const std::string& layout, Findings& findings) {
    const Catalogue catalogue = readCatalogue(assets / "textures.tsv", layout);
    Names textures;
    for (const Texture& texture : catalogue.textures) textures.insert(texture.name);
    for (const Constant& constant : catalogue.constants) {
        if (textures.contains(constant.value) || constant.value.find('[') != std::string::npos) continue;
        if (constant.isWithoutPicture) continue;
        const std::string fault = faultOfPrefix(constant.value, textures);
        if (!fault.empty()) findings.add(constant.place, constant.name, fault);
    }
}

void checkDrawings(const std::vector<Texture>& textures, Findings& findings) {
    for (const Texture& texture : textures) {
        if (texture.source.empty()) findings.add(texture.place, texture.name, "has no drawing yet");
    }
}

Names tokensOf(const std::string& text) {
    Names tokens;
    for (size_t start = text.find('{'); start != std::string::npos; start = text.find('{', start + 1)) {
        tokens.insert(text.substr(start, text.find('}', start) + 1 - start));
    }
    return tokens;
}

std::map<std::string, std::string> textsOf(const std::filesystem::path& table) {
    std::map<std::string, std::string> texts;
    for (const Row& row : readTable(table, 2)) texts[row.cells[0]] = row.cells[1];
    return texts;
}

// A translation may leave out tokens of the English text, but it can't have other ones.
void checkLanguages(const std::filesystem::path& assets, Findings& findings) {
    const auto english = textsOf(assets / "texts/EN.tsv");
    for (const auto& entry : std::filesystem::directory_iterator(assets / "texts")) {
        if (entry.is_directory()) continue;
        Names keys;
        for (const Row& row : readTable(entry.path(), 2)) {
            if (!keys.insert(row.cells[0]).second) findings.add(row.place, row.cells[0], "is there twice");
            const auto original = english.find(row.cells[0]);
            if (original == english.end()) {
                findings.add(row.place, row.cells[0], "is not among the English texts");
                continue;
            }
            const Names known = tokensOf(original->second);
            for (const std::string& token : tokensOf(row.cells[1])) {
                if (!known.contains(token))
                    findings.add(row.place, row.cells[0], "the English text has no " + token);
            }
        }
    }
    for (const Row& row : readTable(assets / "config.tsv", {2, 9})) {
        if (row.cells[0] != "supportedCountryCodes") continue;
        for (const std::string& code : split(row.cells[1], ',')) {
            if (!std::filesystem::exists(assets / "texts" / (code + ".tsv")))
                findings.add(row.place, code, "this language has no texts");
        }
    }
}

// Finds a game's own pictures that no skin asks for, perhaps because of a typing error in their names.
void checkUse(const Slot& slot, const std::string& layout, Findings& findings) {
    std::vector<SkinTexture> used;
    for (const Row& row : slot.elements(layout))
        for (SkinTexture& texture : texturesOf(row, layout)) used.push_back(std::move(texture));
    for (const Texture& texture : slot.textures(layout)) {
        const bool isUsed = std::any_of(used.begin(), used.end(), [&](const SkinTexture& wanted) {
            return wanted.isPrefix ? texture.name.starts_with(wanted.name) : texture.name == wanted.name;
        });
        if (!isUsed && texture.set != "backgrounds" && slot.owns(texture.place))
            findings.add(texture.place, texture.name, "no row of elements.tsv uses it");
    }
}

void checkSlot(const Slot& slot, const std::string& layout, Findings& findings) {
    Names textures, sounds;
    for (const Texture& texture : slot.textures(layout)) {
        if (!textures.insert(texture.name).second)
            findings.add(texture.place, texture.name, "is in two atlases");
    }
    for (const Sound& sound : slot.sounds()) sounds.insert(sound.id);
    for (const Row& row : slot.elements(layout)) {
        for (const SkinTexture& texture : texturesOf(row, layout)) {
            const std::string fault = texture.isPrefix ? faultOfPrefix(texture.name, textures)
                                      : textures.contains(texture.name)
                                          ? ""
                                          : "there is no texture '" + texture.name + "'";
            if (!fault.empty()) findings.add(row.place, row.cells[2], fault);
        }
    }
    checkUse(slot, layout, findings);
    for (const Row& row : slot.soundNames()) {
        const std::string count = row.cells[2].empty() ? "1" : row.cells[2];
        const std::string found =
            std::to_string(std::count_if(sounds.begin(), sounds.end(), [&](const std::string& id) {
                return row.cells[2].empty() ? id == row.cells[1] : id.starts_with(row.cells[1]);
            }));
        if (found != count)
            findings.add(row.place, row.cells[0],
                         "finds " + found + " sounds '" + row.cells[1] + "' instead of " + count);
    }
}

// Where a text stands between quotes in the source code.
struct Quote {
    Place place;
    bool isAsked, isBeginning;  // gettext("text"), "text" + more
};
using Quotes = std::multimap<std::string, Quote>;

void addQuotesOf(const std::filesystem::path& file, Quotes& quotes) {
    int number = 0;
    for (const std::string& line : split(readFile(file), '\n')) {
        ++number;
        for (size_t start = 0, end; (start = line.find('"', start)) != std::string::npos; start = end + 1) {
            end = line.find('"', ++start);
            if (end == std::string::npos) break;
            quotes.emplace(line.substr(start, end - start),
                           Quote{{file.string(), number},
                                 std::string_view(line).substr(0, start - 1).ends_with("gettext("),
                                 line.compare(end + 1, 3, " + ") == 0});
        }
    }
}

void addQuotes(const std::filesystem::path& folder, Quotes& quotes) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".cpp" || entry.path().extension() == ".hpp")
            addQuotesOf(entry.path(), quotes);
}

// Whether the code has a name. It may have only the beginning, when it puts the name together: "bullet" + number,
// "trophy." + id, keys + ".title". Words without a dot are too common to count as the last kind.
bool isNamed(const std::string& name, const Quotes& quotes) {
    if (quotes.contains(name)) return true;
    for (size_t length = 2; length < name.size(); ++length) {
        const std::string beginning = name.substr(0, length);
        const char last = beginning.back(), next = name[length];
        const bool isPart = last == '.' || last == '_' || std::isdigit(static_cast<unsigned char>(next)) ||
                            (next == '.' && beginning.find('.') != std::string::npos);
        if (isPart && quotes.contains(beginning)) return true;
    }
    return false;
}

// Whether two names differ in no more than two neighbouring letters.
bool areSimilar(const std::string& one, const std::string& other) {
    const size_t shorter = std::min(one.size(), other.size()), longer = std::max(one.size(), other.size());
    size_t start = 0, end = 0;  // the letters that both have there
    while (start < shorter && one[start] == other[start]) ++start;
    while (end < shorter && one[one.size() - 1 - end] == other[other.size() - 1 - end]) ++end;
    return start + end + 2 >= longer;
}

// Finds rows whose names the code lacks, perhaps because it has them with a typing error. `prefix` begins each name.
void checkRows(const std::vector<Row>& rows, const std::string& prefix, const Quotes& quotes,
               const std::string& fault, Findings& findings) {
    Names names;
    for (const Row& row : rows) names.insert(prefix + row.cells[0]);
    for (const Row& row : rows) {
        const std::string name = prefix + row.cells[0];
        if (isNamed(name, quotes)) continue;
        const auto similar = std::ranges::find_if(quotes, [&](const auto& quote) {
            return !names.contains(quote.first) && areSimilar(quote.first, name);
        });
        std::string hint;
        if (similar != quotes.end()) {
            const auto& [text, quote] = *similar;
            hint =
                ", but " + quote.place.file + ":" + std::to_string(quote.place.line) + " has '" + text + "'";
        }
        findings.add(row.place, row.cells[0], fault + hint);
    }
}

void checkTexts(const std::filesystem::path& assets, const std::filesystem::path& sources,
                Findings& findings) {
    const auto table = assets / "texts/EN.tsv";
    const auto texts = textsOf(table);
    Quotes quotes;
    addQuotes(sources, quotes);
    for (const auto& [key, quote] : quotes) {
        const auto first = texts.lower_bound(key);
        const bool isThere =
            first != texts.end() && (quote.isBeginning ? first->first.starts_with(key) : first->first == key);
        if (quote.isAsked && !isThere) findings.add(quote.place, key, "the English texts lack this key");
    }
    checkRows(readTable(table, 2), "", quotes, "nothing in the source code asks for this text", findings);
}

void checkSounds(const std::filesystem::path& assets, const std::filesystem::path& soundTypes,
                 Findings& findings) {
    Quotes quotes;
    addQuotesOf(soundTypes, quotes);
    Names names;
    for (const Sound& sound : readSounds(assets / "sounds.tsv").sounds) {
        names.insert(sound.id);
        if (!quotes.contains(sound.id))
            findings.add(sound.place, sound.id, "SoundTypes.hpp doesn't name this sound");
    }
    for (const auto& [name, quote] : quotes)
        if (!names.contains(name)) findings.add(quote.place, name, "no row of sounds.tsv has this name");
}

// The engine also plays sounds that only some games have. What a game itself plays must be there.
void checkSoundNames(const Slot& slot, const std::filesystem::path& sources, Findings& findings) {
    const std::string prefix = "SlotSoundNames::";
    Quotes quotes;
    addQuotes(sources / slot.folder.filename(), quotes);
    Names names;
    for (const Row& row : slot.soundNames()) names.insert(prefix + row.cells[0]);
    for (const auto& [name, quote] : quotes) {
        const auto first = names.lower_bound(name);
        if (name.starts_with(prefix) && (first == names.end() || !first->starts_with(name)))
            findings.add(quote.place, name, "no row of sound-names.tsv has this name");
    }
    addQuotes(sources / "engine", quotes);
    checkRows(slot.soundNames(), prefix, quotes, "neither the game nor the engine plays this", findings);
}

}  // namespace

std::vector<std::string> checkAssets(const std::filesystem::path& assets, bool isFinal) {
    Findings findings;
    const std::vector<Slot> slots = readSlots(assets);
    for (const std::string layout : layouts) {
        if (isFinal) checkDrawings(readCatalogue(assets / "textures.tsv", layout).textures, findings);
        SkinCheck(assets, layout, findings).run();
        checkConstants(assets, layout, findings);
        for (const Slot& slot : slots) {
            if (isFinal) checkDrawings(slot.textures(layout), findings);
            checkSlot(slot, layout, findings);
        }
    }
    checkLanguages(assets, findings);
    return findings.lines;
}

std::vector<std::string> checkNames(const std::filesystem::path& assets,
                                    const std::filesystem::path& project) {
    Findings findings;
    checkTexts(assets, project / "src", findings);
    checkSounds(assets, project / "src/common/notes/SoundTypes.hpp", findings);
    for (const Slot& slot : readSlots(assets)) checkSoundNames(slot, project / "slots", findings);
    return findings.lines;
}

}  // namespace assetc
