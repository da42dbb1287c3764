#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "Expression.hpp"
#include "Fault.hpp"

namespace assetc {

struct Row {
    Place place;
    std::vector<std::string> cells;
};

// How many columns the lines of a table have. Those that a line lacks at its end are empty cells.
struct Columns {
    Columns(size_t count) : least(count), most(count) {}
    Columns(size_t least, size_t most) : least(least), most(most) {}
    size_t least, most;
};

// Reads a text table. Cells are separated by one or more tabs; "-" is an empty cell. Empty lines and those that begin
// with # are left out. "<name>" stands for the value of that name in `words`, if there are any.
std::vector<Row> readTable(const std::filesystem::path& file, Columns columns, const Values& words = {});

// Splits "a=1 b='two words'" into names and values, in order. Throws std::invalid_argument.
std::vector<std::pair<std::string, std::string>> readPairs(const std::string& text);

std::vector<std::string> split(const std::string& text, char separator);

}  // namespace assetc
