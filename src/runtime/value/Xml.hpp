#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/object/Object.hpp"

namespace pugi {
class xml_document;
struct xml_node_struct;
}  // namespace pugi

namespace rt {

// A document. Changes show for everybody who has a Ref to it. Names are given and compared without namespace prefix.
class Xml : public Object {
public:
    class Node;

    explicit Xml(std::string_view text);  // throws unless it has one root and nothing beside it
    ~Xml() override;
    Node root();
    std::string write() const;  // without indentation

private:
    std::unique_ptr<pugi::xml_document> _document;
};

// An element, or none. It keeps its document alive. Missing texts and attributes read as empty.
class Xml::Node {
public:
    Node() = default;
    explicit operator bool() const { return _node; }

    std::string name() const;
    std::string text() const;  // without the text of its children
    std::string attribute(std::string_view name) const;
    Node child(std::string_view name) const;                       // the first one
    std::vector<Node> children(std::string_view name = {}) const;  // without a name: all child elements

    void setText(std::string_view text);
    void setAttribute(std::string_view name, std::string_view value);
    Node append(std::string_view name);
    Node append(const Node& original);  // appends a copy with all its content

private:
    friend class Xml;
    Node(Ref<Xml> document, pugi::xml_node_struct* node) : _document(std::move(document)), _node(node) {}

    Ref<Xml> _document;
    pugi::xml_node_struct* _node = nullptr;
};

}  // namespace rt
