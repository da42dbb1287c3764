#pragma once

#include <pugixml.hpp>
#include <string>

namespace assetc {

// The document as UTF-8 text, with an XML declaration.
std::string toText(const pugi::xml_document& document);

}  // namespace assetc
