#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>

#include "Fault.hpp"

namespace assetc {

using Json = nlohmann::ordered_json;

Json readJson(const std::filesystem::path& file);

// Where a file first names something, for reports about its content.
Place placeOf(const std::filesystem::path& file, const std::string& name);

}  // namespace assetc
