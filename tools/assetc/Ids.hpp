#pragma once

#include <string>

#include "Catalogue.hpp"

namespace assetc {

// The header through which code names textures. A constant may be given on several lines with one value.
std::string makeTextureIds(const std::vector<Constant>& constants);

// One line for each texture of both layouts: set, layout, name, width and height.
std::string listTextures(const std::filesystem::path& catalogue);

}  // namespace assetc
