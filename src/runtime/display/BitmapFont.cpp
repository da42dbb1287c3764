#include <pugixml.hpp>

#include "runtime/display/Font.hpp"

// Letters that are regions of a picture, described by XML.

namespace rt {

namespace {

class BitmapFont final : public Font {
public:
    BitmapFont(const pugi::xml_node& font, const std::function<Texture(std::string_view)>& find);

    bool has(char32_t character) override { return _letters.count(character); }
    double advance(char32_t character, bool) override {
        auto letter = _letters.find(character);
        return letter != _letters.end() ? letter->second.advance / _size : 0;
    }
    double kerning(char32_t left, char32_t right) override {
        auto pair = _kerning.find({left, right});
        return pair != _kerning.end() ? pair->second / _size : 0;
    }
    Glyph glyph(char32_t character, const GlyphLook& look, TexturePages&) override;

private:
    struct Letter {
        Texture picture;
        double x, y, advance;  // y from the base line
    };
    double _size;  // at which the picture was drawn
    std::unordered_map<char32_t, Letter> _letters;
    std::map<std::pair<char32_t, char32_t>, double> _kerning;
};

double number(const pugi::xml_node& node, const char* name) {
    double value = node.attribute(name).as_double();
    if (!(std::abs(value) < 1e5)) fail(0, "the bitmap font is damaged");
    return value;
}

BitmapFont::BitmapFont(const pugi::xml_node& font, const std::function<Texture(std::string_view)>& find)
    : _size(number(font.child("info"), "size")) {
    double line = number(font.child("common"), "lineHeight"), base = number(font.child("common"), "base");
    if (_size <= 0 || line <= 0) fail(0, "the bitmap font has no size");
    _up = base / _size;
    _down = (line - base) / _size;

    std::map<int, Texture> pages;
    for (auto& page : font.child("pages").children("page"))
        pages[page.attribute("id").as_int()] = find(page.attribute("file").value());
    for (auto& letter : font.child("chars").children("char")) {
        const Texture& page = pages[letter.attribute("page").as_int()];
        Rect area{number(letter, "x"), number(letter, "y"), number(letter, "width"),
                  number(letter, "height")};
        _letters[letter.attribute("id").as_uint()] = {
            area.empty() ? Texture() : page.region(area), number(letter, "xoffset"),
            number(letter, "yoffset") - base, number(letter, "xadvance")};
    }
    for (auto& pair : font.child("kernings").children("kerning"))
        _kerning[{pair.attribute("first").as_uint(), pair.attribute("second").as_uint()}] =
            number(pair, "amount");
}

Glyph BitmapFont::glyph(char32_t character, const GlyphLook& look, TexturePages&) {
    auto found = _letters.find(character);
    if (found == _letters.end() || look.border > 0) return {};
    const Letter& letter = found->second;
    double scale = look.size / _size;
    return {
        letter.picture.data(),          letter.x * scale + look.quarters / 4., letter.y * scale,
        letter.picture.width() * scale, letter.picture.height() * scale,       letter.picture.coordinates()};
}

}  // namespace

Ref<Font> Font::ofPictures(std::string_view xml, const std::function<Texture(std::string_view file)>& find) {
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size()) || !document.child("font"))
        fail(0, "the bitmap font is damaged");
    return make<BitmapFont>(document.child("font"), find);
}

}  // namespace rt
