/*
 * Parses JSON files and finds lines in them for error reports.
 */
#include "Json.hpp"

#include "Files.hpp"

namespace assetc {

Json readJson(const std::filesystem::path& file) {
    const std::string text = readFile(file);
    try {
        return Json::parse(text);
    } catch (const Json::parse_error& error) {
        // The parser reports a byte position, which lineAt() converts to a line.
        throw Fault({file.string(), lineAt(text, error.byte)}, file.filename(), "is not valid JSON");
    }
}

Place placeOf(const std::filesystem::path& file, const std::string& name) {
    const std::string text = readFile(file);
    const size_t offset = text.find(name);
    return {file.string(), offset == std::string::npos ? 1 : lineAt(text, offset)};
}

}  // namespace assetc
