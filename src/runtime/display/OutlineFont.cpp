#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "runtime/display/Font.hpp"
#include "runtime/display/TexturePages.hpp"

// Fonts from ttf and otf files. FreeType gives the shapes of letters, and HarfBuzz the kerning, because it reads all
// the tables in which fonts store it.

namespace rt {

namespace {

// All fonts get the same line height, with the capitals in the middle of the line. So a label has the same position
// in every font, whatever the file says.
constexpr double LINE = 1.2;
constexpr double THICKENING = 1. / 24;
constexpr double SLANT = 0.2;
constexpr int LARGEST = 1024;  // pixels of a letter; if it is larger, the file is damaged

template <class T, auto free>
struct Free {
    void operator()(T* handle) const { free(handle); }
};
template <class T, auto free>
using Handle = std::unique_ptr<T, Free<T, free>>;

struct Shape {
    ~Shape() { FT_Done_Glyph(glyph); }
    FT_Glyph glyph = nullptr;
};

int fixed(double value) {  // in 64ths, for FreeType
    return int(std::lround(value * 64));
}

std::uint64_t keyOf(char32_t character, const GlyphLook& look) {
    return std::uint64_t(fixed(look.size)) << 42 | std::uint64_t(fixed(look.border)) << 26 |
           look.quarters << 24 | std::uint64_t(look.bold) << 23 | std::uint64_t(look.italic) << 22 |
           character;
}

class OutlineFont final : public Font {
public:
    explicit OutlineFont(Bytes file);

    bool has(char32_t character) override { return letter(character).index; }
    double advance(char32_t character, bool bold) override {
        return letter(character).advance + (bold && !_isBold ? THICKENING : 0);
    }
    double kerning(char32_t left, char32_t right) override;
    Glyph glyph(char32_t character, const GlyphLook& look, TexturePages& pages) override;

private:
    struct Letter {
        unsigned index;
        double advance;
    };
    const Letter& letter(char32_t character);
    double measureKerning(char32_t left, char32_t right) const;
    Glyph draw(unsigned index, const GlyphLook& look, TexturePages& pages) const;

    const Bytes _file;
    Handle<FT_LibraryRec_, FT_Done_FreeType> _library;
    Handle<FT_StrokerRec_, FT_Stroker_Done> _stroker;
    Handle<FT_FaceRec_, FT_Done_Face> _face;
    Handle<hb_font_t, hb_font_destroy> _shaper;
    Handle<hb_buffer_t, hb_buffer_destroy> _pair;

    std::unordered_map<char32_t, Letter> _letters;
    std::unordered_map<std::uint64_t, double> _kerning;
    std::unordered_map<std::uint64_t, Glyph> _glyphs;
    int _generation = 0;  // of the pages with the glyphs
};

OutlineFont::OutlineFont(Bytes file) : _file(std::move(file)) {
    FT_Library library;
    FT_Stroker stroker;
    FT_Face face;
    if (FT_Init_FreeType(&library)) fail(0, "no memory for a font");
    _library.reset(library);
    if (FT_Stroker_New(library, &stroker)) fail(0, "no memory for a font");
    _stroker.reset(stroker);
    if (FT_New_Memory_Face(library, _file.data(), FT_Long(_file.size()), 0, &face))
        fail(0, "the font file is damaged");
    _face.reset(face);
    if (!FT_IS_SCALABLE(face) || !face->units_per_EM) fail(0, "the font file has no outlines");

    hb_blob_t* blob = hb_blob_create(reinterpret_cast<const char*>(_file.data()), unsigned(_file.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* tables = hb_face_create(blob, 0);
    _shaper.reset(hb_font_create(tables));
    _pair.reset(hb_buffer_create());
    hb_face_destroy(tables);
    hb_blob_destroy(blob);

    _typeface = face->family_name ? face->family_name : "";
    _isBold = face->style_flags & FT_STYLE_FLAG_BOLD;
    double capitals = 0.7;
    if (has('H') && !FT_Load_Glyph(face, letter('H').index, FT_LOAD_NO_SCALE))
        capitals = double(face->glyph->metrics.horiBearingY) / face->units_per_EM;
    _up = (LINE + capitals) / 2;
    _down = LINE - _up;
}

const OutlineFont::Letter& OutlineFont::letter(char32_t character) {
    auto [known, isNew] = _letters.try_emplace(character);
    if (isNew) {
        unsigned index = FT_Get_Char_Index(_face.get(), character);
        FT_Fixed advance = 0;
        FT_Get_Advance(_face.get(), index, FT_LOAD_NO_SCALE, &advance);
        known->second = {index, double(advance) / _face->units_per_EM};
    }
    return known->second;
}

double OutlineFont::kerning(char32_t left, char32_t right) {
    auto [known, isNew] = _kerning.try_emplace(std::uint64_t(left) << 32 | right);
    if (isNew) known->second = measureKerning(left, right);
    return known->second;
}

double OutlineFont::measureKerning(char32_t left, char32_t right) const {
    static constexpr hb_feature_t PLAIN[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'a', 'l', 't'), 0, 0, HB_FEATURE_GLOBAL_END},
    };
    const hb_codepoint_t characters[] = {left, right};
    hb_buffer_reset(_pair.get());
    hb_buffer_add_codepoints(_pair.get(), characters, 2, 0, 2);
    hb_buffer_set_direction(_pair.get(), HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(_pair.get());
    hb_shape(_shaper.get(), _pair.get(), PLAIN, std::size(PLAIN));

    unsigned count;
    const hb_glyph_info_t* letters = hb_buffer_get_glyph_infos(_pair.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(_pair.get(), &count);
    double kerning = 0;
    for (unsigned i = 0; i < count; ++i)
        kerning += places[i].x_advance - hb_font_get_glyph_h_advance(_shaper.get(), letters[i].codepoint);
    return kerning / _face->units_per_EM;
}

Glyph OutlineFont::glyph(char32_t character, const GlyphLook& look, TexturePages& pages) {
    if (_generation != pages.generation()) _glyphs.clear();
    _generation = pages.generation();
    auto [known, isNew] = _glyphs.try_emplace(keyOf(character, look));
    if (isNew) known->second = draw(letter(character).index, look, pages);
    return known->second;
}

Glyph OutlineFont::draw(unsigned index, const GlyphLook& look, TexturePages& pages) const {
    FT_GlyphSlot slot = _face->glyph;
    if (FT_Set_Char_Size(_face.get(), 0, fixed(look.size), 72, 72)) return {};
    if (FT_Load_Glyph(_face.get(), index, FT_LOAD_TARGET_LIGHT)) return {};
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    if (look.bold && !_isBold) FT_Outline_Embolden(&slot->outline, fixed(look.size * THICKENING));
    if (look.italic) {
        FT_Matrix slant{0x10000, FT_Fixed(SLANT * 0x10000), 0, 0x10000};
        FT_Outline_Transform(&slot->outline, &slant);
    }
    FT_Outline_Translate(&slot->outline, look.quarters * 16, 0);

    Shape shape;
    if (FT_Get_Glyph(slot, &shape.glyph)) return {};
    if (look.border > 0) {
        FT_Stroker_Set(_stroker.get(), fixed(look.border), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        if (FT_Glyph_StrokeBorder(&shape.glyph, _stroker.get(), false, true)) return {};
    }
    FT_BBox box;
    FT_Glyph_Get_CBox(shape.glyph, FT_GLYPH_BBOX_PIXELS, &box);
    if (box.xMax - box.xMin > LARGEST || box.yMax - box.yMin > LARGEST) return {};
    if (FT_Glyph_To_Bitmap(&shape.glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) return {};

    // A transparent border of one pixel gives rotated and stretched letters smooth edges.
    auto picture = reinterpret_cast<FT_BitmapGlyph>(shape.glyph);
    const FT_Bitmap& bitmap = picture->bitmap;
    if (!bitmap.width || !bitmap.rows) return {};
    const std::size_t width = bitmap.width + 2, height = bitmap.rows + 2;
    Bytes opacity(width * height);
    for (std::size_t row = 0; row < bitmap.rows; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, bitmap.width, &opacity[(row + 1) * width + 1]);
    Texture texture = pages.place(int(width), int(height), opacity);
    return {texture.data(), picture->left - 1., -picture->top - 1.,
            double(width),  double(height),     texture.coordinates()};
}

}  // namespace

Ref<Font> Font::ofOutlines(Bytes file) {
    return make<OutlineFont>(std::move(file));
}

}  // namespace rt
