/*
 * Wraps pugixml documents and gives out nodes that keep their document alive. The constructor
 * converts older single-byte encodings to UTF-8, parses, and then checks that there is exactly one
 * root, so root() can rely on it. A Node is a Ref to the document plus pugixml's own pointer, from
 * which each method rebuilds a handle. Lookups that find nothing return an empty Node, and reading
 * from that gives empty results, so lookups can be chained.
 */
#include "runtime/value/Xml.hpp"

#include <iconv.h>

#include <algorithm>
#include <pugixml.hpp>
#include "runtime/value/String.hpp"

namespace rt {

namespace {

std::string_view localName(std::string_view name) {
    // Without a colon find() gives npos, and npos + 1 is 0, which keeps the whole name.
    return name.substr(name.find(':') + 1);
}

bool isText(pugi::xml_node node) {
    return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata;
}

// An empty name matches every element.
bool isElement(pugi::xml_node node, std::string_view name) {
    return node.type() == pugi::node_element && (name.empty() || localName(node.name()) == name);
}

// The encoding that the XML declaration names, in capitals; empty when it names none.
std::string encodingOf(std::string_view document) {
    constexpr std::string_view BEGIN = "<?xml", NAME = "encoding=";
    std::string_view declaration = document.substr(0, document.find("?>"));
    std::size_t name = declaration.find(NAME);
    if (!document.starts_with(BEGIN) || name == declaration.npos) return {};
    // Limited to the size, because the declaration may end right after the equals sign. From
    // encoding="iso-8859-1" the result is ISO-8859-1.
    declaration.remove_prefix(std::min(name + NAME.size() + 1, declaration.size()));  // also skips the quote
    return upperCase(declaration.substr(0, declaration.find_first_of("'\"")));
}

std::string toUtf8(std::string_view text, const std::string& encoding) {
    // The euro sign, one byte in Windows-1252, takes three in UTF-8. With room for the worst case
    // a single call of iconv() suffices.
    constexpr int LONGEST = 3;  // UTF-8 bytes for one letter of these encodings
    std::string result(text.size() * LONGEST, '\0');
    char *from = const_cast<char*>(text.data()), *to = result.data();
    std::size_t left = text.size(), room = result.size();
    iconv_t converter = iconv_open("UTF-8", encoding.c_str());
    if (converter == iconv_t(-1)) fail(0, "XML in an unknown encoding: " + encoding);
    bool isWhole = iconv(converter, &from, &left, &to, &room) != std::size_t(-1);
    // Closed before the check, since fail() would leave the function without releasing the
    // converter.
    iconv_close(converter);
    if (!isWhole) fail(0, "XML that is not in its encoding, " + encoding);
    // iconv() has lowered `room` to the bytes left unused: "né" reserves 6, uses 3 and leaves 3 to
    // cut off.
    result.resize(result.size() - room);
    return result;
}

struct TextWriter final : pugi::xml_writer {
    void write(const void* data, std::size_t size) override {
        // pugixml may deliver the output in several pieces, so each is appended.
        text.append(static_cast<const char*>(data), size);
    }
    std::string text;
};

}  // namespace

Xml::Xml(std::string_view text) : _document(std::make_unique<pugi::xml_document>()) {
    // The parser itself knows Unicode only.
    std::string converted, encoding = encodingOf(text);
    // Other encoding names are left to the parser's own detection.
    bool hasLocalLetters = encoding.starts_with("ISO-8859-") || encoding.starts_with("WINDOWS-125");
    // `text` now views `converted`, which must live until the parser has copied it. The
    // declaration still names the old encoding, so the parser is told UTF-8 explicitly below.
    if (hasLocalLetters) text = converted = toUtf8(text, encoding);
    // The document is parsed as a fragment, because the parser would otherwise silently drop text outside the root.
    auto result = _document->load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_fragment,
                                         hasLocalLetters ? pugi::encoding_utf8 : pugi::encoding_auto);
    if (!result)
        fail(0, "Damaged XML at character " + std::to_string(result.offset) + ": " + result.description());
    // A fragment may have no root or several without an error, so they are counted here. Blank
    // text between nodes is dropped by the default parse options, so a line break after the root
    // does no harm.
    int roots = 0;
    for (pugi::xml_node node : *_document) {
        roots += isElement(node, {});
        if (isText(node)) fail(0, "XML with text outside of its root");
    }
    if (roots != 1) fail(0, "XML with " + std::to_string(roots) + " roots");
}

// Defined here because the header only declares pugi::xml_document, and unique_ptr needs the
// complete type to delete it.
Xml::~Xml() = default;

Xml::Node Xml::root() {
    return {Ref<Xml>(this), _document->document_element().internal_object()};
}

std::string Xml::write() const {
    TextWriter writer;
    _document->save(writer, "", pugi::format_raw | pugi::format_no_declaration);
    // A member of a local object is not moved by itself, so the move avoids copying the text.
    return std::move(writer.text);
}

std::string Xml::Node::name() const {
    return std::string(localName(pugi::xml_node(_node).name()));
}

// Joins the direct text and CDATA parts in order: a<b>x</b>c gives "ac".
std::string Xml::Node::text() const {
    std::string text;
    for (pugi::xml_node part : pugi::xml_node(_node))
        if (isText(part)) text += part.value();
    return text;
}

std::string Xml::Node::attribute(std::string_view name) const {
    for (pugi::xml_attribute attribute : pugi::xml_node(_node).attributes())
        if (localName(attribute.name()) == name) return attribute.value();
    return {};
}

Xml::Node Xml::Node::child(std::string_view name) const {
    for (pugi::xml_node child : pugi::xml_node(_node))
        if (isElement(child, name)) return {_document, child.internal_object()};
    return {};
}

std::vector<Xml::Node> Xml::Node::children(std::string_view name) const {
    std::vector<Node> found;
    for (pugi::xml_node child : pugi::xml_node(_node))
        if (isElement(child, name)) found.push_back({_document, child.internal_object()});
    return found;
}

// Replaces the direct text parts by one in front of the child elements, which stay.
void Xml::Node::setText(std::string_view text) {
    pugi::xml_node node(_node);
    // `part` moves on before its old node is removed, since a removed node has no usable sibling.
    for (pugi::xml_node part = node.first_child(); part;)
        if (pugi::xml_node old = std::exchange(part, part.next_sibling()); isText(old))
            node.remove_child(old);
    node.prepend_child(pugi::node_pcdata).set_value(std::string(text).c_str());
}

void Xml::Node::setAttribute(std::string_view name, std::string_view value) {
    pugi::xml_node node(_node);
    // pugixml expects texts that end in a zero byte, which a string_view does not promise.
    std::string key(name);
    pugi::xml_attribute attribute = node.attribute(key.c_str());
    (attribute ? attribute : node.append_attribute(key.c_str())).set_value(std::string(value).c_str());
}

// Returns the new element, so that content can be added to it directly.
Xml::Node Xml::Node::append(std::string_view name) {
    return {_document, pugi::xml_node(_node).append_child(std::string(name).c_str()).internal_object()};
}

// The original stays in place and may belong to another document.
Xml::Node Xml::Node::append(const Node& original) {
    return {_document, pugi::xml_node(_node).append_copy(pugi::xml_node(original._node)).internal_object()};
}

}  // namespace rt
