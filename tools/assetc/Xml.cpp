/*
 * Turns a document into UTF-8 text; pugixml's own declaration is off because one is already
 * written by hand.
 */
#include "Xml.hpp"

#include <sstream>

namespace assetc {

std::string toText(const pugi::xml_document& document) {
    std::ostringstream text;
    text << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n";
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    return text.str();
}

}  // namespace assetc
