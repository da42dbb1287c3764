#pragma once
#include <map>

#include "runtime/display/Text.hpp"
#include "runtime/value/Xml.hpp"

namespace kelo {

// Text styles from a translation file, for languages whose letters need another font or size. The app reads them,
// but nothing calls applyStyle() yet, since none of its languages needs any.
class Styles {
public:
    using Style = std::map<std::string, std::string>;  // "fontSize": "20"

    void setStyle(const std::string& name, Style style) { _styles[name] = std::move(style); }
    const Style* getStyle(const std::string& name) const;
    void setXMLData(const rt::Xml::Node& document);  // adds to what is there

    // Margins move the text. Null changes nothing.
    static void applyStyle(const Style* style, rt::Text& text);

private:
    std::map<std::string, Style> _styles;
};

}  // namespace kelo
