#pragma once

#include <string>

#include "Catalogue.hpp"

namespace assetc {

// Makes the header with the constants for texture names. Several lines may define a constant with the same value.
std::string makeTextureIds(const std::vector<Constant>& constants);

// One line for each texture of both layouts: set, layout, name, width and height.
std::string listTextures(const std::filesystem::path& catalogue);

}  // namespace assetc
