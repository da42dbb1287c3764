#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace assetc {

// Compares the files of the data package with each other: whatever one names, another must hold. Each finding is a
// line "file:line: name: what is wrong". In the end no texture may be without a drawing.
std::vector<std::string> checkAssets(const std::filesystem::path& assets, bool isFinal = false);

// Finds texts that the source code asks for and the English table lacks.
std::vector<std::string> checkTexts(const std::filesystem::path& assets,
                                    const std::filesystem::path& sources);

}  // namespace assetc
