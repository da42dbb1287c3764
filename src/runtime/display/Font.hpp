#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "runtime/display/Texture.hpp"
#include "runtime/value/Xml.hpp"

// What text needs to know of letters. Outline fonts are drawn at the size in which they will be seen, bitmap fonts are
// scaled.

namespace rt {

class TexturePages;

struct GlyphLook {
    double size;       // pixels
    int quarters = 0;  // of a pixel, 0 to 3, that the pen stands past a whole one
    bool bold = false, italic = false;
    double border = 0;  // above 0: the letter's silhouette, larger by so many pixels
};

// The picture of a letter, in pixels from the pen on the base line.
struct Glyph {
    TextureData* texture = nullptr;  // none: there is nothing to see
    double x = 0, y = 0, width = 0, height = 0;
    Rect coordinates;
};

class Font : public Object {
public:
    // Unusable files fail.
    static Ref<Font> ofOutlines(Bytes file);  // ttf, otf
    using FindPicture = std::function<Texture(const std::string& file)>;
    static Ref<Font> ofPictures(const Xml::Node& font, const FindPicture& find);

    const std::string& typeface() const { return _typeface; }  // which its bold font shares
    bool isBold() const { return _isBold; }

    // All measures are parts of the font size.
    double up() const { return _up; }  // what a line takes above and below its base line
    double down() const { return _down; }
    virtual bool has(char32_t character) = 0;
    virtual double advance(char32_t character, bool bold) = 0;
    virtual double kerning(char32_t left, char32_t right) = 0;

    // The texture lives as long as the font and the pages keep their generation.
    virtual Glyph glyph(char32_t character, const GlyphLook& look, TexturePages& pages) = 0;

protected:
    std::string _typeface;
    bool _isBold = false;
    double _up = 0, _down = 0;
};

}  // namespace rt
