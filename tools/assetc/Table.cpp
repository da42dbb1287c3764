/*
 * Turns text into cells, pairs and parts. readTable cuts a file into lines with split, lets fill
 * replace the <name> marks, cuts the result at tabs and checks the number of cells. It stops at
 * the first bad line with a Fault that carries file and line, whereas readPairs knows no place and
 * throws std::invalid_argument.
 */
#include "Table.hpp"

#include <algorithm>
#include <stdexcept>

#include "Files.hpp"

namespace assetc {

namespace {

// Inserted values are not searched again, so a < inside one stays. Without a closing >, the rest
// of the line counts as the name.
std::string fill(const std::string& text, const Values& words, const Place& place) {
    std::string result;
    size_t position = 0;
    for (size_t start; (start = text.find('<', position)) != std::string::npos;) {
        const size_t end = std::min(text.find('>', start), text.size());
        const std::string name = text.substr(start + 1, end - start - 1);
        const auto word = words.find(name);
        if (word == words.end()) throw Fault(place, name, "stands for nothing");
        result += text.substr(position, start - position) + word->second;
        position = std::min(end + 1, text.size());
    }
    return result + text.substr(position);
}

}  // namespace

std::vector<Row> readTable(const std::filesystem::path& file, Columns columns, const Values& words) {
    std::vector<Row> rows;
    int line = 0;
    for (const std::string& text : split(readFile(file), '\n')) {
        ++line;
        if (text.empty() || text[0] == '#') continue;
        Row row{{file.string(), line}, {}};
        // Names are filled in before the cut, so a tab inside a value separates cells too. Empty
        // pieces are dropped, which makes a run of tabs one separator.
        for (const std::string& cell : split(words.empty() ? text : fill(text, words, row.place), '\t')) {
            if (!cell.empty()) row.cells.push_back(cell == "-" ? "" : cell);
        }
        // With 2 to 4 columns, 3 cells give wanted 3 and pass, while 5 give 4 and fail.
        const size_t count = row.cells.size(), wanted = std::clamp(count, columns.least, columns.most);
        // Padding comes before the check so that the Fault has a cells[0] to name even on a line
        // of nothing but tabs.
        row.cells.resize(columns.most);
        if (count != wanted)
            throw Fault(row.place, row.cells[0],
                        "has " + std::to_string(count) + " columns instead of " + std::to_string(wanted) +
                            " (tabs separate them)");
        rows.push_back(std::move(row));
    }
    return rows;
}

std::vector<std::pair<std::string, std::string>> readPairs(const std::string& text) {
    std::vector<std::pair<std::string, std::string>> pairs;
    size_t position = 0;
    while ((position = text.find_first_not_of(" \t\n", position)) != std::string::npos) {
        const size_t equals = text.find('=', position);
        if (equals == std::string::npos)
            throw std::invalid_argument("'" + text.substr(position) + "' has no value");
        const bool isQuoted = equals + 1 < text.size() && text[equals + 1] == '\'';
        const size_t start = equals + (isQuoted ? 2 : 1);
        // In a=1 b='two words' the second value starts at 7, behind its quote, and ends at 16.
        const size_t end =
            isQuoted ? text.find('\'', start) : std::min(text.find_first_of(" \t\n", start), text.size());
        // Only a quoted value can fail here, as an unquoted one ends with the text at the latest.
        if (end == std::string::npos) throw std::invalid_argument("a quote is not closed");
        pairs.emplace_back(text.substr(position, equals - position), text.substr(start, end - start));
        position = std::min(end + 1, text.size());
    }
    return pairs;
}

// An empty text gives one empty part, and a separator at the end gives an empty last one.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    size_t start = 0;
    for (size_t end; (end = text.find(separator, start)) != std::string::npos; start = end + 1) {
        parts.push_back(text.substr(start, end - start));
    }
    parts.push_back(text.substr(start));
    return parts;
}

}  // namespace assetc
