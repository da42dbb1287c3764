/*
 * Looks up the environment's name in the table's first row and builds a JSON object from the keys
 * in the first column and the cells below that name. Cells can refer to environment variables,
 * which are resolved on the way.
 */
#include "Config.hpp"

#include <algorithm>
#include <cstdlib>

#include "Json.hpp"
#include "Table.hpp"

namespace assetc {
namespace {

constexpr size_t mostEnvironments = 8;

// "${NAME}" stands for a variable of the build's environment.
std::string valueOf(const Row& row, const std::string& text) {
    if (!text.starts_with("${")) return text;
    // For "${KEY}" the size is 6, so substr(2, 3) leaves KEY.
    const char* value = std::getenv(text.substr(2, text.size() - 3).c_str());
    if (!value) throw Fault(row.place, row.cells[0], text + " is not set");
    return value;
}

}  // namespace

std::string makeConfig(const std::filesystem::path& table, const std::string& environment) {
    const auto rows = readTable(table, {2, 1 + mostEnvironments});
    const auto& names = rows.at(0).cells;
    const size_t column =
        static_cast<size_t>(std::find(names.begin(), names.end(), environment) - names.begin());
    // Position 0 is the heading above the keys and names.size() means not found, so neither can be
    // an environment.
    if (column == 0 || column == names.size()) throw Fault(rows[0].place, environment, "is no environment");
    Json config = Json::object();
    for (size_t i = 1; i < rows.size(); ++i) {
        const std::string& text = rows[i].cells[column];
        // An empty cell leaves its key out of the object instead of storing an empty text.
        if (!text.empty()) config[rows[i].cells[0]] = valueOf(rows[i], text);
    }
    return config.dump(1);
}

}  // namespace assetc
