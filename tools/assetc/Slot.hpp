#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Catalogue.hpp"
#include "Table.hpp"

namespace assetc {

// The texture of a slot's catalogue belongs to the atlas "layout_..." of its own layout.
std::string atlasOf(const Texture& texture, const std::string& layout);

// What one row of the slot's element table names in a layout.
struct SkinTexture {
    std::string name;
    bool isPrefix = false;
};
std::vector<SkinTexture> texturesOf(const Row& element, const std::string& layout);

// The documents of a slot's asset package, made from the tables in the slot's folder. The engine fills the skins
// of its components from the manifest.
std::string makeManifest(const std::filesystem::path& slot, const std::string& layout);
std::string makeSlotCopy(const std::filesystem::path& slot);

}  // namespace assetc
