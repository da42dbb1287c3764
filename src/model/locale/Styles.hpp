#pragma once
#include <map>

#include "runtime/display/Text.hpp"
#include "runtime/value/Xml.hpp"

namespace kelo {

// Text styles that a translation file may bring, since other letters may need other sizes. The app doesn't apply them: no
// language of its own needs any. A view that has to would do so where it makes its texts.
class Styles {
public:
    using Style = std::map<std::string, std::string>;  // "fontSize": "20"

    void setStyle(const std::string& name, Style style) { _styles[name] = std::move(style); }
    const Style* getStyle(const std::string& name) const;
    void setXMLData(const rt::Xml::Node& document);  // adds to what is there

    static void applyStyle(const Style* style,
                           rt::Text& text);  // none changes nothing; margins move the text

private:
    std::map<std::string, Style> _styles;
};

}  // namespace kelo
