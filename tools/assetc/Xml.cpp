#include "Xml.hpp"

#include <sstream>

namespace assetc {

std::string toText(const pugi::xml_document& document) {
    std::ostringstream text;
    document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
    return text.str();
}

}  // namespace assetc
