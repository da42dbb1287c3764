/*
 * Splits markup into runs of text with one style each. The reader walks through the text once and
 * treats each piece as a tag, an entity or plain text; whatever cannot be read as one of the first
 * two is kept as text. Opening tags save the current style on a stack and closing tags restore it.
 * Paragraph breaks are only noted at first, and written when more text follows.
 */
#include "runtime/display/Markup.hpp"

#include <charconv>

#include "runtime/value/Utf8.hpp"

namespace rt {

namespace {

constexpr std::string_view BLANKS = " \t\r\n";
constexpr std::pair<std::string_view, char32_t> ENTITIES[] = {
    {"amp", '&'}, {"lt", '<'}, {"gt", '>'}, {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0},
};

// Accepts the text only if all of it is a number, so "12px" and an empty text give nothing.
template <class T, class... Base>
std::optional<T> number(std::string_view text, Base... base) {
    T value;
    const char* end = text.data() + text.size();
    auto read = std::from_chars(text.data(), end, value, base...);
    return read.ec == std::errc() && read.ptr == end ? std::optional(value) : std::nullopt;
}

std::optional<char32_t> entity(std::string_view name) {
    // Must come before the test for "#", which would also match and then fail on the "x". "#x41"
    // gives 65.
    if (name.starts_with("#x")) return number<std::uint32_t>(name.substr(2), 16);
    if (name.starts_with("#")) return number<std::uint32_t>(name.substr(1), 10);
    for (auto& [known, character] : ENTITIES)
        if (known == name) return character;
    return std::nullopt;
}

// In lower case, with spaces instead of tabs and line ends.
std::string normalised(std::string_view tag) {
    std::string result(tag);
    for (char& c : result) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
        if (BLANKS.find(c) != BLANKS.npos) c = ' ';
    }
    return result;
}

std::string_view attribute(std::string_view tag, const std::string& name) {
    // The search runs on the normalised copy, which has the same length, so the position also fits
    // the original tag, where the value keeps its case. The space in front keeps "size" from
    // matching the end of a longer name.
    std::size_t start = normalised(tag).find(" " + name + "=");
    if (start == tag.npos) return {};
    std::string_view value = tag.substr(start + name.size() + 2);
    // Either kind of quote ends only at the same kind. Without a closing quote, the value is the
    // rest of the tag.
    if (value.starts_with('"') || value.starts_with('\''))
        return value.substr(1, value.find(value[0], 1) - 1);
    return value.substr(0, value.find_first_of(BLANKS));
}

TextStyle styledBy(std::string_view tag, TextStyle style) {
    if (auto family = attribute(tag, "face"); !family.empty()) style.family = family;
    if (auto size = number<double>(attribute(tag, "size")); size && *size > 0) style.size = *size;
    // A colour that cannot be read leaves the current one in place, and bits above the 24 of a
    // colour are dropped.
    if (auto colour = attribute(tag, "color"); colour.starts_with('#'))
        style.colour = number<std::uint32_t>(colour.substr(1), 16).value_or(style.colour) & 0xFFFFFF;
    return style;
}

// _style applies to the next text, and each entry of _open remembers the style outside its tag.
// The runs are moved out at the end, so a reader is meant for one text.
class Reader {
public:
    explicit Reader(const TextStyle& style) : _style(style) {}

    std::vector<TextRun> read(std::string_view markup) {
        while (!markup.empty()) {
            std::size_t length = markup[0] == '<'   ? readTag(markup)
                                 : markup[0] == '&' ? readEntity(markup)
                                                    : 0;
            // The search starts at 1, so a "<" or "&" that begins no tag or entity is written as
            // text and the loop moves on. In "a < b" the pieces are "a " and "< b".
            if (!length) write(markup.substr(0, length = markup.find_first_of("<&", 1)));
            markup.remove_prefix(std::min(length, markup.size()));
        }
        return std::move(_runs);
    }

private:
    // Both return the length of what they have read, or 0 when it is plain text.
    std::size_t readTag(std::string_view markup);
    std::size_t readEntity(std::string_view markup);
    void open(const std::string& name, std::string_view tag);
    void close(const std::string& name);
    void write(std::string_view text);

    struct Open {
        std::string name;
        TextStyle outer;
    };
    TextStyle _style;
    std::vector<Open> _open;
    std::vector<TextRun> _runs;
    bool _newParagraph = false;  // the next text begins a paragraph
};

std::size_t Reader::readTag(std::string_view markup) {
    std::size_t end = markup.find_first_of("<>", 1);
    // A "<" counts as text if a blank follows, or if another "<" comes before the next ">". So "1
    // <2 <b>" still finds the bold tag.
    if (end == markup.npos || markup[end] == '<' || BLANKS.find(markup[1]) != BLANKS.npos) return 0;
    std::string_view tag = markup.substr(1, end - 1);
    const bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    std::string name = normalised(tag);
    // The name ends at a space or slash, so "br/" and "br /" both become "br".
    name.resize(std::min(name.find_first_of(" /"), name.size()));
    closes ? close(name) : open(name, tag);
    return end + 1;
}

std::size_t Reader::readEntity(std::string_view markup) {
    // Looks no further than 12 characters, so a lone "&" is not joined to a semicolon far behind
    // it.
    std::size_t end = markup.substr(0, 12).find(';');
    if (end == markup.npos) return 0;
    std::optional<char32_t> character = entity(markup.substr(1, end - 1));
    if (!character) return 0;
    std::string text;
    append(text, *character);
    write(text);
    return end + 1;
}

void Reader::open(const std::string& name, std::string_view tag) {
    // A line break has no content, so it is not put on the stack.
    if (name == "br") return write("\n");
    // Nothing is noted before the first text. This avoids empty lines at the start, and write()
    // can rely on a last run to add the break to.
    if (name == "p") _newParagraph = !_runs.empty();
    // Saved before the style changes. Unknown tags are saved too, so that their closing tags find
    // a partner.
    _open.push_back({name, _style});
    if (name == "b") _style.bold = true;
    if (name == "i") _style.italic = true;
    if (name == "u") _style.underline = true;
    if (name == "font") _style = styledBy(tag, _style);
}

void Reader::close(const std::string& name) {
    if (name == "p") _newParagraph = !_runs.empty();
    // Searches from the innermost tag outwards. Closing an outer tag also ends those inside it:
    // after "<b><i>x</b>" neither bold nor italic applies, and a later "</i>" is ignored.
    auto open = std::find_if(_open.rbegin(), _open.rend(), [&](auto& open) { return open.name == name; });
    if (open == _open.rend()) return;
    _style = open->outer;
    // Turns the reverse iterator into a forward one for the same entry, which is removed with all
    // later ones. The style has to be copied out before this.
    _open.erase(std::next(open).base(), _open.end());
}

void Reader::write(std::string_view text) {
    // Blanks between paragraphs are dropped, and the break waits for real text. "<p>a</p>
    // <p>b</p>" becomes "a", two line ends and "b", with no empty lines at the end.
    if (_newParagraph) {
        std::size_t start = text.find_first_not_of(BLANKS);
        if (start == text.npos) return;
        text.remove_prefix(start);
        _newParagraph = false;
        _runs.back().text += "\n\n";
    }
    // Text with an unchanged style extends the last run, so entities and unknown tags do not split
    // it.
    if (_runs.empty() || _runs.back().style != _style) _runs.push_back({"", _style});
    _runs.back().text += text;
}

}  // namespace

std::vector<TextRun> parseMarkup(std::string_view markup, const TextStyle& style) {
    return Reader(style).read(markup);
}

}  // namespace rt
