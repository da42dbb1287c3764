#pragma once

#include <pugixml.hpp>
#include <string>

namespace assetc {

// With the declaration, in UTF-8.
std::string toText(const pugi::xml_document& document);

}  // namespace assetc
