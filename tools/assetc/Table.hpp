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

// Reads a text table. Cells are separated by one or more tabs; "-" is an empty cell. Empty lines and those that begin
// with # are left out. Missing cells at the end of a line are empty; too many are a fault. "<name>" stands for the
// value of that name in `words`, if there are any.
std::vector<Row> readTable(const std::filesystem::path& file, size_t columns, const Values& words = {});

// Splits "a=1 b='two words'" into names and values, in order. Throws std::invalid_argument.
std::vector<std::pair<std::string, std::string>> readPairs(const std::string& text);

std::vector<std::string> split(const std::string& text, char separator);

}  // namespace assetc
