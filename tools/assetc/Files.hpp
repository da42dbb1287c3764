#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace assetc {

std::string readFile(const std::filesystem::path& file);

// Creates missing folders. A file that already has this content is left untouched.
void writeFile(const std::filesystem::path& file, std::string_view content);

}  // namespace assetc
