/*
 * Keeps the font families in a list in which later entries win, so an added font hides an earlier
 * one of the same name until it is removed. find() gets a font by name and then looks for a bold
 * one of its typeface; having() switches to the fallback for single characters.
 */
#include "runtime/display/Fonts.hpp"

#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"

namespace rt {

namespace {

constexpr std::string_view DEFAULT = "Verdana";

Fonts* s_fonts = nullptr;

// Used as long as no font is loaded. Texts in it take no room.
class NoFont final : public Font {
public:
    bool has(char32_t) override { return false; }
    double advance(char32_t, bool) override { return 0; }
    double kerning(char32_t, char32_t) override { return 0; }
    Glyph glyph(char32_t, const GlyphLook&, TexturePages&) override { return {}; }
};

Ref<Font> fontIn(const Path& path) {
    Bytes file = *file::read(path);
    try {
        return Font::ofOutlines(std::move(file));
    } catch (const Error& error) { fail(error.id, path.text() + ": " + error.what()); }
}

}  // namespace

// Valid only while a Fonts object exists, as its constructor and destructor set and clear the
// pointer.
Fonts& fonts() {
    return *s_fonts;
}

Fonts::Fonts() : _none(make<NoFont>()) {
    s_fonts = this;
}

Fonts::~Fonts() {
    s_fonts = nullptr;
}

void Fonts::load(const Path& folder) {
    Value table = json::parse(asText(*file::read(folder / "families.json")));
    std::map<std::string, Ref<Font>> fonts;  // several families may share a file
    auto fontOf = [&](const Value& file) {
        Ref<Font>& font = fonts[file.text()];
        if (!font) font = fontIn(folder / file.text());
        return font;
    };
    // Collected apart from _families, so that a file that throws leaves the list as it was.
    std::vector<Family> families;
    for (auto& [family, file] : table["families"].members()) families.push_back({family, fontOf(file)});
    _fallback = fontOf(table["fallback"]);
    _families.insert(_families.end(), families.begin(), families.end());
}

void Fonts::add(std::string family, Ref<Font> font) {
    _families.push_back({std::move(family), std::move(font)});
}

void Fonts::remove(std::string_view family) {
    auto latest =
        std::find_if(_families.rbegin(), _families.rend(), [&](auto& entry) { return entry.name == family; });
    // base() of a reverse iterator points one element further on. If the match has index 1,
    // latest.base() is at 2, and that of the next one is at 1.
    if (latest != _families.rend()) _families.erase(std::next(latest).base());
}

Ref<Font> Fonts::find(std::string_view family, bool bold) {
    Ref<Font> font = named(family);
    if (!bold || font->isBold()) return font;
    for (auto& entry : _families)
        if (entry.font->isBold() && entry.font->typeface() == font->typeface()) return entry.font;
    return font;
}

Ref<Font> Fonts::named(std::string_view family) {
    for (std::string_view name : {family, DEFAULT}) {
        for (auto entry = _families.rbegin(); entry != _families.rend(); ++entry)
            if (entry->name == name) return entry->font;
        // Checked after the search, so each name is logged once but is still found if it is added
        // later.
        if (_unknown.contains(name)) continue;
        _unknown.emplace(name);
        log(Level::warning, "fonts", "no family " + std::string(name));
    }
    return _families.empty() ? _none : _families.front().font;
}

Font& Fonts::having(char32_t character, Font& font) {
    // If the fallback lacks the character too, the given font stays in use.
    return font.has(character) || !_fallback || !_fallback->has(character) ? font : *_fallback;
}

}  // namespace rt
