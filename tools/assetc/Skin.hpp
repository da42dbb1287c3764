#pragma once

#include "Json.hpp"

namespace assetc {

// Both layouts share their sources; where they differ, a value is { "phone": ..., "tablet": ... }.
Json forLayout(const Json& value, const std::string& layout);

}  // namespace assetc
