#pragma once

#include <filesystem>
#include <string>

namespace assetc {

// Writes pictures of all textures whose names start so, side by side with their names, for a person to look at: one
// below OUTPUT/sheets for each layout, set and folder. Parts of one drawing are put together as the app does: the
// middle repeated, missing sides mirrored.
void makeSheets(const std::filesystem::path& assets, const std::filesystem::path& output,
                const std::string& start);

}  // namespace assetc
