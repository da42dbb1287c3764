#pragma once

#include <filesystem>
#include <string>

#include "Picture.hpp"

namespace assetc {

struct BitmapFont {
    Picture page;
    std::string description;
};

// White glyphs of Latin-1 on one page, for text that is drawn from a texture.
BitmapFont makeBitmapFont(const std::filesystem::path& font, const std::string& name, int size);

}  // namespace assetc
