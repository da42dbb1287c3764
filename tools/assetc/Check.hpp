#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace assetc {

// Checks that whatever one file of the data package names exists in another. Each finding is a line "file:line: name:
// what is wrong". If `isFinal`, textures without a drawing are findings too.
std::vector<std::string> checkAssets(const std::filesystem::path& assets, bool isFinal = false);

// Finds texts that the source code asks for and the English table lacks, and names of texts and games' sounds that no
// source has. `project` is the folder of src/ and slots/.
std::vector<std::string> checkNames(const std::filesystem::path& assets,
                                    const std::filesystem::path& project);

}  // namespace assetc
