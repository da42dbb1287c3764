#include "BitmapFont.hpp"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <memory>

#include "Fault.hpp"
#include "Packer.hpp"
#include "Xml.hpp"

namespace assetc {
namespace {

struct Glyph {
    unsigned code;
    int left, top, advance;
};

// The glyph with a transparent border, because a page repeats the outermost pixels of each picture.
Picture toPicture(const FT_Bitmap& bitmap) {
    Picture picture({static_cast<int>(bitmap.width) + 2, static_cast<int>(bitmap.rows) + 2});
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        for (unsigned x = 0; x < bitmap.width; ++x) {
            const uint32_t cover = bitmap.buffer[static_cast<int>(y) * bitmap.pitch + static_cast<int>(x)];
            picture.at(static_cast<int>(x) + 1, static_cast<int>(y) + 1) = cover * 0x01010101u;
        }
    }
    return picture;
}

}  // namespace

BitmapFont makeBitmapFont(const std::filesystem::path& font, const std::string& name, int size) {
    FT_Library opened = nullptr;
    FT_Init_FreeType(&opened);
    const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> library(opened, FT_Done_FreeType);
    FT_Face face = nullptr;
    if (FT_New_Face(library.get(), font.c_str(), 0, &face))
        throw Fault({font.string()}, name, "is no font that can be read");
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size));

    std::vector<Glyph> glyphs;
    std::vector<Picture> pictures;
    for (unsigned code = 32; code < 256; ++code) {
        const bool isControl = code > 126 && code < 160;
        if (isControl || !FT_Get_Char_Index(face, code) ||
            FT_Load_Char(face, code, FT_LOAD_RENDER | FT_LOAD_NO_HINTING))
            continue;
        const FT_GlyphSlot slot = face->glyph;
        glyphs.push_back({code, slot->bitmap_left - 1, slot->bitmap_top + 1,
                          static_cast<int>((slot->advance.x + 32) >> 6)});
        pictures.push_back(toPicture(slot->bitmap));
    }
    const int lineHeight = static_cast<int>(face->size->metrics.height >> 6);
    const int base = static_cast<int>(face->size->metrics.ascender >> 6);

    const Atlas atlas = pack(pictures);
    pugi::xml_document document;
    auto root = document.append_child("font");
    auto info = root.append_child("info");
    info.append_attribute("face") = name.c_str();
    info.append_attribute("size") = size;
    auto common = root.append_child("common");
    common.append_attribute("lineHeight") = lineHeight;
    common.append_attribute("base") = base;
    auto page = root.append_child("pages").append_child("page");
    page.append_attribute("id") = 0;
    page.append_attribute("file") = (name + ".png").c_str();
    auto list = root.append_child("chars");
    list.append_attribute("count") = glyphs.size();
    for (size_t i = 0; i < glyphs.size(); ++i) {
        const Area& area = atlas.regions[i].area;
        auto entry = list.append_child("char");
        const std::pair<const char*, int> values[] = {{"id", glyphs[i].code},
                                                      {"x", area.x},
                                                      {"y", area.y},
                                                      {"width", area.size.width},
                                                      {"height", area.size.height},
                                                      {"xoffset", glyphs[i].left},
                                                      {"yoffset", base - glyphs[i].top},
                                                      {"xadvance", glyphs[i].advance},
                                                      {"page", 0}};
        for (const auto& [key, value] : values) entry.append_attribute(key) = value;
    }
    return {atlas.pages.at(0), toText(document)};
}

}  // namespace assetc
