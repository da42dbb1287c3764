// Drawings are SVG with a little more: parameters declared on the root (params="fill=gold text='PLAY NOW'"),
// ${expressions} in attributes and texts, @colours of the palette, if="condition" on any element, and
// <include src="other.svg" name="value"/>, which stands for the other drawing's content. References find the ids of
// their own drawing and of those that it includes, so two drawings may use the same id.
#include "Drawing.hpp"

#include <pugixml.hpp>
#include <sstream>

#include "Files.hpp"
#include "Table.hpp"

namespace assetc {
namespace {

constexpr int deepestInclude = 8;

// Holds one drawing while it is made plain: the constructor parses it, then fill() sets the
// parameters, walks the tree once and resolves the references last. Each include gets a Reader of
// its own, one level deeper, whose finished elements are copied into the document of the one that
// includes it.
class Reader {
public:
    // The parameter `file` has been moved from by the time the source is read, so this->file is
    // needed, and the member `file` must stay declared before `source`. The source is kept beside
    // the parsed document because faults turn byte offsets into line numbers with it.
    Reader(std::filesystem::path file, const Style& style, int depth, std::string ending = {})
        : file(std::move(file)),
          style(style),
          depth(depth),
          ending(std::move(ending)),
          source(readFile(this->file)) {
        // White space between elements is kept as text, since it can show inside a text element.
        // Document types and processing instructions become nodes only through these flags;
        // pugixml would otherwise skip them and the loop below could not refuse them. An XML
        // declaration is still skipped and therefore allowed.
        const auto result = document.load_buffer(
            source.data(), source.size(),
            pugi::parse_default | pugi::parse_ws_pcdata | pugi::parse_doctype | pugi::parse_pi);
        if (!result) fail(result.offset, this->file.filename(), result.description());
        for (const auto node : document.children()) {
            if (node.type() != pugi::node_element)
                fail(offsetOf(node), this->file.filename(),
                     "document types and processing instructions are refused");
        }
        if (root().name() != std::string("svg")) fail(0, this->file.filename(), "the root is not svg");
    }

    pugi::xml_node root() const { return document.document_element(); }

    // Fills all parameters in. `given` may name only declared ones; the size is always known.
    void fill(const Values& given, const Place& caller) {
        // Parameters come first because the attributes and texts that visit() fills in use them.
        // The root's own size counts only where neither the caller nor the parameters have set
        // one, and fractions are cut off: width="120.5" gives 120.
        declare(given, caller);
        const Size own{static_cast<int>(numberOf("width")), static_cast<int>(numberOf("height"))};
        values.try_emplace("width", std::to_string(own.width));
        values.try_emplace("height", std::to_string(own.height));
        visit(root());
        // An element can refer to an id that comes later or in a later include, so links are
        // resolved only when the whole tree has been visited and `ids` is complete.
        for (const auto& [element, attribute] : references)
            guarded(element, attribute.name(), [&] { link(attribute); });
    }

    double numberOf(const char* attribute) const { return root().attribute(attribute).as_double(); }
    std::string valueOf(const std::string& name) const { return values.at(name); }

private:
    void declare(const Values& given, const Place& caller) {
        // A given size is entered before the defaults are evaluated, so that they can calculate
        // with ${width} and ${height}.
        for (const char* size : {"width", "height"}) {
            if (const auto found = given.find(size); found != given.end()) values.insert(*found);
        }
        std::set<std::string> declared{"width", "height"};
        guarded(root(), "params", [&] {
            for (const auto& [name, value] : readPairs(root().attribute("params").value())) {
                declared.insert(name);
                const auto found = given.find(name);
                // Defaults are expanded from left to right and can use the parameters before them:
                // "a=2 b=${a*3}" makes b 6. A default is not evaluated at all if the caller gives
                // a value.
                values.try_emplace(name, found != given.end() ? found->second : expand(value, values));
            }
        });
        // Without this, visit() would expand the declarations as an ordinary attribute and they
        // would end up in the plain SVG.
        root().remove_attribute("params");
        for (const auto& [name, value] : given) {
            if (!declared.contains(name))
                throw Fault(caller, name, "is no parameter of " + file.filename().string());
        }
    }

    void visit(pugi::xml_node element) {
        const std::string name = element.name();
        if (name == "script" || name == "foreignObject")
            fail(offsetOf(element), name, "is refused in drawings");
        if (name == "style")
            fail(offsetOf(element), name, "would also apply to other drawings: use attributes instead");
        for (auto attribute = element.first_attribute(); attribute; attribute = attribute.next_attribute()) {
            guarded(element, attribute.name(), [&] { fillAttribute(element, attribute); });
        }
        for (auto child = element.first_child(); child;) {
            // The next sibling is taken first because visitChild() can remove the child. Content
            // copied from an include lands before the child, so it is not visited and expanded a
            // second time.
            const auto next = child.next_sibling();
            visitChild(element, child);
            child = next;
        }
    }

    void visitChild(pugi::xml_node parent, pugi::xml_node child) {
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) {
            guarded(parent, parent.name(), [&] { child.set_value(expand(child.value(), values).c_str()); });
        } else if (child.type() != pugi::node_element || !isWanted(child)) {
            parent.remove_child(child);
        } else if (child.name() == std::string("include")) {
            include(parent, child);
        } else {
            visit(child);
        }
    }

    bool isWanted(pugi::xml_node element) {
        const auto condition = element.attribute("if");
        if (!condition) return true;
        bool result = false;
        guarded(element, "if", [&] {
            std::string text = condition.value();
            // The braces are optional here: "${a > 1}" is cut down to "a > 1", which is what
            // evaluate() expects.
            if (text.starts_with("${") && text.ends_with("}")) text = text.substr(2, text.size() - 3);
            result = isTrue(evaluate(text, values));
        });
        // The attribute must go, as SVG does not know it and include() would pass it on as an
        // argument.
        element.remove_attribute(condition);
        return result;
    }

    void include(pugi::xml_node parent, pugi::xml_node element) {
        std::string name;
        guarded(element, "src", [&] { name = expand(element.attribute("src").value(), values); });
        const Place place{file.string(), lineAt(source, static_cast<size_t>(element.offset_debug()))};
        // The outermost drawing has depth 0 and one at depth 8 may not include another, so a
        // circle ends after nine nested readers.
        if (depth == deepestInclude) throw Fault(place, name, "is included in a circle");
        // The included drawing inherits the size of this one unless the element has a width or
        // height of its own, which overwrites these entries in the loop below.
        Values given{{"width", values["width"]}, {"height", values["height"]}};
        for (const auto attribute : element.attributes()) {
            if (attribute.name() == std::string("src")) continue;
            // Colours are not filled in here: an argument such as "@gold" is handed on as text and
            // replaced where the other drawing uses it in an attribute.
            guarded(element, attribute.name(),
                    [&] { given[attribute.name()] = expand(attribute.value(), values); });
        }
        const auto path = file.parent_path() / name;
        if (!std::filesystem::is_regular_file(path)) throw Fault(place, name, "there is no such drawing");
        // The ending is a path of include numbers. In the second include of the outermost drawing
        // it is "/2", and in the first include of that one "/2/1", so the id "glow" there becomes
        // "glow/2/1" and differs from each other copy.
        Reader other(path, style, depth + 1, ending + "/" + std::to_string(++includes));
        other.fill(given, place);
        // merge() leaves existing entries alone, so of two includes with the same id the first one
        // is found. An id of this drawing wins over both, since fillAttribute() overwrites the
        // entry if it comes later.
        ids.merge(other.ids);
        // Only the children are copied, each before the include element, which keeps their order.
        // Their references were already resolved by the other reader's fill(), and attributes on
        // its root have no effect here.
        for (const auto child : other.root().children()) parent.insert_copy_before(child, element);
        parent.remove_child(element);
    }

    void fillAttribute(pugi::xml_node element, pugi::xml_attribute attribute) {
        const std::string name = attribute.name();
        // Expressions come before colours, so a parameter's value can itself be an @colour. Texts
        // go through expand() alone, which leaves an @ in them as it is.
        std::string value = fillColours(expand(attribute.value(), values));
        if (name.starts_with("on")) throw std::invalid_argument("scripts are refused in drawings");
        if (name == "font-family") checkFamily(value);
        if (name == "style") checkStyle(value);
        // The map keeps the id as written, and the attribute gets the unique name: with the ending
        // "/1", "glow" is entered with the value "glow/1".
        if (name == "id") value = ids[value] = value + ending;
        if (isLink(name) || value.find("url(") != std::string::npos)
            references.emplace_back(element, attribute);
        attribute.set_value(value.c_str());
    }

    static bool isLink(const std::string& attribute) {
        return attribute == "href" || attribute.ends_with(":href");
    }

    void link(pugi::xml_attribute attribute) {
        std::string value = attribute.value();
        if (isLink(attribute.name())) linkAt(0, value);
        // Quotes and spaces after the bracket are skipped, so url('#a') works like url(#a). If
        // nothing follows, the position is npos, which linkAt() refuses.
        for (size_t at = value.find("url("); at != std::string::npos; at = value.find("url(", at + 1))
            linkAt(value.find_first_not_of(" '\"", at + 4), value);
        attribute.set_value(value.c_str());
    }

    // Replaces the id after the # at this position by its name in the plain SVG.
    void linkAt(size_t position, std::string& text) const {
        if (position >= text.size() || text[position] != '#')
            throw std::invalid_argument("only parts of the same drawing can be named");
        // In "url(#glow)" the start is 5 and the end 9, which gives "glow". A plain "#glow" has no
        // end sign, and substr() then takes the rest.
        const size_t start = position + 1, end = text.find_first_of(" '\")", start);
        const std::string id = text.substr(start, end - start);
        const auto found = ids.find(id);
        if (found == ids.end())
            throw std::invalid_argument("neither this drawing nor one that it includes has the id '" + id +
                                        "'");
        text.replace(start, id.size(), found->second);
    }

    std::string fillColours(const std::string& text) const {
        std::string result;
        size_t position = 0;
        while (true) {
            const size_t start = text.find('@', position);
            result += text.substr(position, start - position);
            if (start == std::string::npos) return result;
            // A name runs as far as its letters, digits and hyphens go: "@gold-2" asks for the
            // colour "gold-2", not for "gold". At the end of the text the search gives npos, which
            // min() turns into the text's size.
            const size_t end = std::min(
                text.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-", start + 1), text.size());
            const std::string name = text.substr(start + 1, end - start - 1);
            const auto colour = style.palette.find(name);
            if (colour == style.palette.end())
                throw std::invalid_argument("the palette has no colour '" + name + "'");
            result += colour->second;
            // The search goes on in the original text, so an @ inside a palette value is not
            // replaced again.
            position = end;
        }
    }

    void checkStyle(const std::string& text) const {
        for (size_t at = text.find("font-family:"); at != std::string::npos;
             at = text.find("font-family:", at + 1)) {
            const size_t start = at + std::string("font-family:").size();
            // The value ends at the next ; or } or else at the end of the text, where substr()
            // cuts the oversized length.
            checkFamily(text.substr(start, text.find_first_of(";}", start) - start));
        }
    }

    void checkFamily(std::string family) const {
        // " 'Open Face' " is compared as "Open Face". A list with commas is compared as one single
        // name.
        std::erase_if(family, [](char c) { return c == '\'' || c == '"'; });
        const size_t start = std::min(family.find_first_not_of(' '), family.size());
        family = family.substr(start, family.find_last_not_of(' ') + 1 - start);
        if (!style.families.contains(family))
            throw std::invalid_argument("the project has no font family '" + family + "'");
    }

    // Runs an action and reports a std::invalid_argument from it as a fault of the element.
    template <typename Action>
    void guarded(pugi::xml_node element, const std::string& name, Action action) {
        // Helpers and the expression parser know nothing of files, so they throw
        // std::invalid_argument and the place is added here. A Fault is a std::runtime_error and
        // passes through with the place it has.
        try {
            action();
        } catch (const std::invalid_argument& error) { fail(offsetOf(element), name, error.what()); }
    }

    [[noreturn]] void fail(ptrdiff_t offset, const std::string& name, const std::string& what) const {
        throw Fault({file.string(), lineAt(source, static_cast<size_t>(offset))}, name, what);
    }

    static ptrdiff_t offsetOf(pugi::xml_node node) { return std::max<ptrdiff_t>(node.offset_debug(), 0); }

    std::filesystem::path file;
    // Shared by all nested readers and not copied, so it must outlive them.
    const Style& style;
    int depth, includes = 0;
    std::string ending;  // of this drawing's ids in the plain SVG, where each id is unique
    std::string source;
    pugi::xml_document document;
    Values values;
    std::map<std::string, std::string> ids;  // their names in the plain SVG
    // Handles into `document`, collected by visit() and used at the end of fill().
    std::vector<std::pair<pugi::xml_node, pugi::xml_attribute>> references;
};

}  // namespace

PlainDrawing readDrawing(const std::filesystem::path& file, Size size, const Values& arguments,
                         const Style& style, const Place& caller) {
    Reader reader(file, style, 0);
    Values given = arguments;
    // Each side is handled alone, so a size with only a width keeps the drawing's own height. A
    // side that is set here replaces an argument of the same name.
    if (size.width > 0) given["width"] = std::to_string(size.width);
    if (size.height > 0) given["height"] = std::to_string(size.height);
    reader.fill(given, caller);

    auto root = reader.root();
    size = {std::stoi(reader.valueOf("width")), std::stoi(reader.valueOf("height"))};
    // The box keeps the lengths written on the root, so that another output size scales the
    // drawing instead of cropping it: width="100" drawn at 200 gets a box 100 wide and doubles.
    // This must happen before the loop below replaces those attributes.
    if (!root.attribute("viewBox")) {
        const auto lengthOf = [&](const char* side, int length) {
            return root.attribute(side) ? std::string(root.attribute(side).value()) : std::to_string(length);
        };
        const std::string box =
            "0 0 " + lengthOf("width", size.width) + " " + lengthOf("height", size.height);
        root.append_attribute("viewBox") = box.c_str();
    }
    for (const auto& [name, value] : {std::pair{"width", size.width}, {"height", size.height}}) {
        // append_attribute() does not look for an existing attribute, so the old one has to be
        // removed or the name would stand there twice.
        root.remove_attribute(name);
        root.append_attribute(name) = value;
    }
    std::ostringstream text;
    // Raw format adds no indentation, which could otherwise show as spaces in texts.
    root.print(text, "", pugi::format_raw);
    return {text.str(), size};
}

}  // namespace assetc
