/*
 * Builds a font from an XML description and the pictures that `find` returns for its pages. The
 * constructor keeps the letters' measures as they are in the file, for the size at which the
 * picture was drawn. advance() and kerning() return them as fractions of that size, while glyph()
 * scales them to the size asked for.
 */
#include "runtime/display/Font.hpp"
#include "runtime/value/Number.hpp"
#include "runtime/value/Xml.hpp"

// Fonts whose letters are regions of a picture. An XML file describes them.

namespace rt {

namespace {

class BitmapFont final : public Font {
public:
    BitmapFont(const Xml::Node& font, const FindPicture& find);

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
    double _size;  // the font size at which the picture was drawn
    std::unordered_map<char32_t, Letter> _letters;
    std::map<std::pair<char32_t, char32_t>, double> _kerning;
};

double number(const Xml::Node& node, std::string_view attribute) {
    double value = toNumber(node.attribute(attribute));
    // Written as a negation so that NaN fails, too. The limit also lets character() convert the
    // result, and keeps NaN from becoming a key of the maps.
    if (!(std::abs(value) < 1e6)) fail(0, "the bitmap font is damaged");
    return value;
}

char32_t character(const Xml::Node& node, std::string_view attribute) {
    // Without abs(), converting a negative number to the unsigned char32_t would be undefined.
    return char32_t(std::abs(number(node, attribute)));
}

BitmapFont::BitmapFont(const Xml::Node& font, const FindPicture& find)
    : _size(number(font.child("info"), "size")) {
    const double line = number(font.child("common"), "lineHeight"),
                 base = number(font.child("common"), "base");
    if (_size <= 0 || line <= 0) fail(0, "the bitmap font has no size");
    // With a size of 32, a line of 40 and a base of 30, this gives 0.9375 up and 0.3125 down.
    _up = base / _size;
    _down = (line - base) / _size;

    std::map<double, Texture> pages;
    for (auto& page : font.child("pages").children("page"))
        pages[number(page, "id")] = find(page.attribute("file"));
    for (auto& letter : font.child("chars").children("char")) {
        // For an unknown page, [] adds an empty texture. Such letters, like blanks with an empty
        // area, keep their advance but have no picture.
        const Texture& page = pages[number(letter, "page")];
        Rect area{number(letter, "x"), number(letter, "y"), number(letter, "width"),
                  number(letter, "height")};
        // The file counts y from the top of the line: an offset of 6 with a base of 30 becomes
        // -24, above the base line.
        _letters[character(letter, "id")] = {area.empty() || !page ? Texture() : page.region(area),
                                             number(letter, "xoffset"), number(letter, "yoffset") - base,
                                             number(letter, "xadvance")};
    }
    for (auto& pair : font.child("kernings").children("kerning"))
        _kerning[{character(pair, "first"), character(pair, "second")}] = number(pair, "amount");
}

Glyph BitmapFont::glyph(char32_t character, const GlyphLook& look, TexturePages&) {
    auto found = _letters.find(character);
    // A look with a border gets an empty glyph, as an unknown character does.
    if (found == _letters.end() || look.border > 0) return {};
    const Letter& letter = found->second;
    double scale = look.size / _size;
    return {letter.picture.data(),
            letter.x * scale + (look.quarters + 2) / 4,
            letter.y * scale,
            letter.picture.width() * scale,
            letter.picture.height() * scale,
            letter.picture.coordinates()};
}

}  // namespace

Ref<Font> Font::ofPictures(const Xml::Node& font, const FindPicture& find) {
    return make<BitmapFont>(font, find);
}

}  // namespace rt
