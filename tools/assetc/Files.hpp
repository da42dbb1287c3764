#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace assetc {

std::string readFile(const std::filesystem::path& file);

// Makes the folders as needed. Leaves a file that has this content already untouched.
void writeFile(const std::filesystem::path& file, std::string_view content);

}  // namespace assetc
