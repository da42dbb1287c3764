#pragma once

#include <filesystem>
#include <string>

namespace assetc {

// Writes contact sheets for a person to look at, with all textures whose names begin with `start`. There is one below
// OUTPUT/sheets for each layout, set and folder. Parts of one drawing are put together as in the app: the middle is
// repeated, and missing sides are mirrored.
void makeSheets(const std::filesystem::path& assets, const std::filesystem::path& output,
                const std::string& start);

}  // namespace assetc
