#include "Catalogue.hpp"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdio>
#include <set>
#include <stdexcept>

#include "Table.hpp"

namespace assetc {
namespace {

using Lists = std::map<std::string, std::vector<std::string>>;
using Error = std::invalid_argument;

// A name with alternatives: fixed texts, and between each two a group of alternatives.
struct Pattern {
    std::vector<std::string> texts;
    std::vector<std::vector<std::string>> groups;
};

// A whole number, or -1 for any other text.
int toNumber(const std::string& text) {
    int number = -1;
    const char* const end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    return result.ec == std::errc() && result.ptr == end ? number : -1;
}

std::vector<std::string> readSequence(const std::string& text, size_t dots) {
    const std::string first = text.substr(0, dots);
    const int start = toNumber(first), last = toNumber(text.substr(dots + 2));
    if (start < 0 || last < start) throw Error("'" + text + "' is no sequence");
    std::vector<std::string> items;
    for (int number = start; number <= last; ++number) {
        char item[16];
        std::snprintf(item, sizeof item, "%0*d", static_cast<int>(first.size()), number);
        items.emplace_back(item);
    }
    return items;
}

std::vector<std::string> readGroup(const std::string& text, const Lists& lists) {
    if (const size_t dots = text.find(".."); dots != std::string::npos) return readSequence(text, dots);
    if (text.find(',') != std::string::npos) return split(text, ',');
    const auto list = lists.find(text);
    if (list == lists.end()) throw Error("there is no list '" + text + "'");
    return list->second;
}

Pattern readPattern(const std::string& text, const Lists& lists) {
    Pattern pattern;
    size_t position = 0;
    for (size_t start; (start = text.find('{', position)) != std::string::npos;) {
        const size_t end = text.find('}', start);
        if (end == std::string::npos) throw Error("a brace is not closed");
        pattern.texts.push_back(text.substr(position, start - position));
        pattern.groups.push_back(readGroup(text.substr(start + 1, end - start - 1), lists));
        position = end + 1;
    }
    pattern.texts.push_back(text.substr(position));
    return pattern;
}

// One combination of a line's alternatives, from which one texture is made.
class Choice {
public:
    Choice(const Pattern& pattern, const std::string& layout, const Lists& lists)
        : pattern(pattern), layout(layout), lists(lists), indices(pattern.groups.size()) {}

    // Steps to the next combination, the last group first.
    bool next() {
        for (size_t group = indices.size(); group-- > 0;) {
            if (++indices[group] < pattern.groups[group].size()) return true;
            indices[group] = 0;
        }
        return false;
    }

    std::string name() const {
        std::string result = pattern.texts[0];
        for (size_t group = 0; group < indices.size(); ++group)
            result += item(group) + pattern.texts[group + 1];
        return result;
    }

    std::string fill(const std::string& text) const {
        std::string result;
        size_t position = 0;
        for (size_t sign; (sign = text.find('$', position)) != std::string::npos;) {
            result += text.substr(position, sign - position);
            position = sign + 2;
            result += sign + 1 < text.size() && text[sign + 1] == 't' ? turn() : alternative(text, position);
        }
        return forLayout(result + text.substr(std::min(position, text.size())));
    }

private:
    std::string forLayout(const std::string& text) const {
        const size_t bar = text.find('|');
        if (bar == std::string::npos) return text;
        return layout == layouts[0] ? text.substr(0, bar) : text.substr(bar + 1);
    }

    // The value of "$1" or "$1{a,b}"; `position` stands behind the digit and moves on behind the braces.
    std::string alternative(const std::string& text, size_t& position) const {
        const size_t group = static_cast<size_t>(position <= text.size() ? text[position - 1] - '1' : -1);
        if (group >= indices.size()) throw Error("the name has no such group as in '" + text + "'");
        if (position == text.size() || text[position] != '{') return item(group);
        const size_t end = text.find('}', position);
        if (end == std::string::npos) throw Error("a brace is not closed");
        const auto items = readGroup(text.substr(position + 1, end - position - 1), lists);
        if (items.size() != pattern.groups[group].size())
            throw Error("'" + text + "' does not fit the alternatives of the name");
        position = end + 1;
        return items[indices[group]];
    }

    // How far the sequence has run, from 0 to 1. The last frame stays below 1, because the sequence starts again there.
    std::string turn() const {
        if (indices.empty()) throw Error("$t needs a sequence");
        return std::to_string(static_cast<double>(indices.back()) /
                              static_cast<double>(pattern.groups.back().size()));
    }

    const std::string& item(size_t group) const { return pattern.groups[group][indices[group]]; }

    const Pattern& pattern;
    const std::string& layout;
    const Lists& lists;
    std::vector<size_t> indices;
};

// Where a part lies in its drawing: columns left, middle, right and rows 001 to 003, each 0 to 2.
struct Cell {
    int column = 0, row = 0;
};

Cell cellOf(std::string slice) {
    std::transform(slice.begin(), slice.end(), slice.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    Cell cell;
    if (slice.find("middle") != std::string::npos || slice.find("centre") != std::string::npos)
        cell.column = 1;
    if (slice.find("right") != std::string::npos) cell.column = 2;
    if (slice.ends_with("002")) cell.row = 1;
    if (slice.ends_with("003")) cell.row = 2;
    return cell;
}

// Completes the three lengths of a side. If the last is missing, it is as long as the first, which the app mirrors.
void complete(int (&lengths)[3]) {
    if (lengths[1] > 0 && lengths[2] == 0) lengths[2] = lengths[0];
}

// Finds the place of each part of a line in their common drawing.
void arrange(std::vector<Texture>& textures) {
    std::map<Values, std::vector<std::pair<Texture*, Cell>>> drawings;
    for (Texture& texture : textures) {
        const auto slice = texture.arguments.find("slice");
        if (slice == texture.arguments.end()) return;
        const Cell cell = cellOf(slice->second);
        texture.arguments.erase(slice);
        drawings[texture.arguments].emplace_back(&texture, cell);
    }
    for (auto& [arguments, parts] : drawings) {
        int widths[3] = {}, heights[3] = {};
        for (const auto& [texture, cell] : parts) {
            widths[cell.column] = texture->part.size.width;
            heights[cell.row] = texture->part.size.height;
        }
        for (const auto& [texture, cell] : parts) {
            if (texture->part.size != Size{widths[cell.column], heights[cell.row]})
                throw Error("the sizes of the parts do not fit together");
        }
        complete(widths);
        complete(heights);
        for (const auto& [texture, cell] : parts) {
            texture->whole = {widths[0] + widths[1] + widths[2], heights[0] + heights[1] + heights[2]};
            texture->part.x = cell.column == 0 ? 0 : widths[0] + (cell.column == 2 ? widths[1] : 0);
            texture->part.y = cell.row == 0 ? 0 : heights[0] + (cell.row == 2 ? heights[1] : 0);
        }
    }
}

enum Column { SET, NAMES, LAYOUT, WIDTH, HEIGHT, SOURCE, ARGUMENTS, CONSTANTS, SHOWS, COLUMNS };

void addConstants(const Row& row, const Choice& choice, std::vector<Constant>& constants) {
    for (const std::string& constant : split(choice.fill(row.cells[CONSTANTS]), ' ')) {
        const size_t equals = constant.find('=');
        const std::string name = constant.substr(0, equals);
        if (name.empty() || name.find('-') != std::string::npos) continue;
        const std::string value = equals == std::string::npos ? choice.name() : constant.substr(equals + 1);
        constants.push_back({row.place, name, value, row.cells[WIDTH].empty()});
    }
}

int readLength(const std::string& text) {
    const int length = toNumber(text);
    if (length < 1) throw Error("'" + text + "' is no length");
    return length;
}

Texture makeTexture(const Row& row, const Choice& choice) {
    Texture texture{row.place,
                    choice.fill(row.cells[SET]),
                    choice.name(),
                    choice.fill(row.cells[SOURCE]),
                    choice.fill(row.cells[SHOWS]),
                    {},
                    {},
                    {}};
    texture.part.size = {readLength(choice.fill(row.cells[WIDTH])),
                         readLength(choice.fill(row.cells[HEIGHT]))};
    texture.whole = texture.part.size;
    for (const auto& [name, value] : readPairs(row.cells[ARGUMENTS]))
        texture.arguments[name] = choice.fill(value);
    return texture;
}

void readLine(const Row& row, const std::string& layout, const Lists& lists, Catalogue& catalogue) {
    const std::string& lineLayout = row.cells[LAYOUT];
    if (lineLayout != "both" &&
        std::find(std::begin(layouts), std::end(layouts), lineLayout) == std::end(layouts))
        throw Error("'" + lineLayout + "' is no layout");
    const Pattern pattern = readPattern(row.cells[NAMES], lists);
    Choice choice(pattern, layout, lists);
    std::vector<Texture> textures;
    do {
        addConstants(row, choice, catalogue.constants);
        if (lineLayout != "both" && lineLayout != layout) continue;
        if (row.cells[WIDTH].empty()) continue;
        textures.push_back(makeTexture(row, choice));
    } while (choice.next());
    arrange(textures);
    std::move(textures.begin(), textures.end(), std::back_inserter(catalogue.textures));
}

}  // namespace

Catalogue readCatalogue(const std::filesystem::path& file, const std::string& layout, const Values& words) {
    Catalogue catalogue;
    Lists lists;
    for (const Row& row : readTable(file, {1, COLUMNS}, words)) {
        try {
            if (row.cells[SET] == "list") {
                lists[row.cells[1]] = split(row.cells[2], ',');
            } else {
                readLine(row, layout, lists, catalogue);
            }
        } catch (const std::invalid_argument& error) {
            throw Fault(row.place, row.cells[NAMES], error.what());
        }
    }
    std::set<std::pair<std::string, std::string>> names;
    for (const Texture& texture : catalogue.textures) {
        if (!names.emplace(texture.set, texture.name).second)
            throw Fault(texture.place, texture.name, "is in the set twice");
    }
    return catalogue;
}

}  // namespace assetc
