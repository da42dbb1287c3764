#pragma once

#include "Json.hpp"

namespace assetc {

// Picks the values for one layout. Where the layouts differ, a source has { "phone": ..., "tablet": ... }.
Json forLayout(const Json& value, const std::string& layout);

}  // namespace assetc
