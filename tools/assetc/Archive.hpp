#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace assetc {

// Writes a zip archive of these files. One that holds just these already is left untouched.
void writeArchive(const std::filesystem::path& archive, const std::map<std::string, std::string>& files);

}  // namespace assetc
