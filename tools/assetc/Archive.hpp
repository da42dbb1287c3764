#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace assetc {

// Writes a zip archive of these files. An archive that already has exactly these files is left untouched.
void writeArchive(const std::filesystem::path& archive, const std::map<std::string, std::string>& files);

}  // namespace assetc
