#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "runtime/display/Texture.hpp"
#include "runtime/value/Xml.hpp"

// Fonts give texts the measures and the pictures of letters. Outline fonts draw a letter at its final size, and
// bitmap fonts scale it.

namespace rt {

class TexturePages;

struct GlyphLook {
    double size;       // pixels
    int quarters = 0;  // how far the pen is past a whole pixel, in quarters, 0 to 3
    bool bold = false, italic = false;
    double border = 0;  // above 0: draws the silhouette, larger by so many pixels
};

// The picture of a letter. Its place is in pixels from the pen on the base line.
struct Glyph {
    TextureData* texture = nullptr;  // null: there is nothing to draw
    double x = 0, y = 0, width = 0, height = 0;
    Rect coordinates;
};

class Font : public Object {
public:
    // These throw when the file is unusable.
    static Ref<Font> ofOutlines(Bytes file);  // ttf, otf
    using FindPicture = std::function<Texture(const std::string& file)>;
    static Ref<Font> ofPictures(const Xml::Node& font, const FindPicture& find);

    const std::string& typeface() const { return _typeface; }  // a bold font has the same one
    bool isBold() const { return _isBold; }

    // All measures are relative to the font size.
    double up() const { return _up; }      // height of a line above its base line
    double down() const { return _down; }  // and below it
    virtual bool has(char32_t character) = 0;
    virtual double advance(char32_t character, bool bold) = 0;
    virtual double kerning(char32_t left, char32_t right) = 0;

    // The texture is valid as long as the font exists and pages.generation() stays the same.
    virtual Glyph glyph(char32_t character, const GlyphLook& look, TexturePages& pages) = 0;

protected:
    std::string _typeface;
    bool _isBold = false;
    double _up = 0, _down = 0;
};

}  // namespace rt
