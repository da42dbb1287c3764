#include "model/locale/Styles.hpp"

#include "runtime/value/Number.hpp"

namespace kelo {

using namespace rt;

namespace {

Align alignOf(const std::string& word) {
    if (word == "center") return Align::center;
    if (word == "right") return Align::right;
    return word == "justify" ? Align::justify : Align::left;
}

using Setter = void (*)(TextStyle& style, const std::string& value);
const std::map<std::string_view, Setter> SETTERS{
    {"color",
     [](TextStyle& style, auto& value) {
         style.colour = wrapped(toNumber("0x" + value.substr(value.starts_with('#'))));
     }},
    {"fontFamily", [](TextStyle& style, auto& value) { style.family = value; }},
    {"fontSize", [](TextStyle& style, auto& value) { style.size = leadingInt(value); }},
    {"fontStyle", [](TextStyle& style, auto& value) { style.italic = value == "italic"; }},
    {"fontWeight", [](TextStyle& style, auto& value) { style.bold = value == "bold"; }},
    {"textAlign", [](TextStyle& style, auto& value) { style.align = alignOf(value); }},
    {"textDecoration", [](TextStyle& style, auto& value) { style.underline = value == "underline"; }},
};

}  // namespace

const Styles::Style* Styles::getStyle(const std::string& name) const {
    auto found = _styles.find(name);
    return found == _styles.end() ? nullptr : &found->second;
}

void Styles::setXMLData(const Xml::Node& document) {
    for (const Xml::Node& group : document.children("styles"))
        for (const Xml::Node& node : group.children("style")) {
            if (node.attribute("id").empty()) continue;
            Style style;
            for (const Xml::Node& property : node.children("attribute"))
                style[property.attribute("id")] = property.attribute("value");
            setStyle(node.attribute("id"), std::move(style));
        }
}

void Styles::applyStyle(const Style* style, Text& text) {
    if (!style) return;
    TextStyle look = text.style();
    for (const auto& [name, value] : *style) {
        if (auto setter = SETTERS.find(name); setter != SETTERS.end()) setter->second(look, value);
        if (name == "marginTop") text.setY(text.y() + toNumber(value));
        if (name == "marginLeft") text.setX(text.x() + toNumber(value));
    }
    text.setStyle(look);
}

}  // namespace kelo
