#pragma once

#include <filesystem>
#include <string>

namespace assetc {

// The app's "config" file for one environment, which is the name of a column of the table.
std::string makeConfig(const std::filesystem::path& table, const std::string& environment);

}  // namespace assetc
