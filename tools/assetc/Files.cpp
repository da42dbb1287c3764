/*
 * Reads and writes whole files as bytes and reports failures as faults.
 */
#include "Files.hpp"

#include <fstream>

#include "Fault.hpp"

namespace assetc {

std::string readFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    // On some systems a folder can be opened as a stream, so it is refused explicitly.
    if (!stream || std::filesystem::is_directory(file))
        throw Fault({file.string()}, file.filename(), "cannot be read");
    std::string content(std::filesystem::file_size(file), '\0');
    stream.read(content.data(), static_cast<std::streamsize>(content.size()));
    return content;
}

void writeFile(const std::filesystem::path& file, std::string_view content) {
    // Skipping the write keeps the file's time of change, so build steps that depend on it need
    // not run again.
    if (std::filesystem::is_regular_file(file) && readFile(file) == content) return;
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    stream.write(content.data(), static_cast<std::streamsize>(content.size()));
    // Without the flush, a full disk might only show in the stream's destructor, which reports
    // nothing.
    if (!stream.flush()) throw Fault({file.string()}, file.filename(), "cannot be written");
}

}  // namespace assetc
