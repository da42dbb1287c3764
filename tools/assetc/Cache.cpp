#include "Cache.hpp"

#include <chrono>
#include <cstdio>
#include <sstream>
#include <thread>

#include "Files.hpp"

namespace assetc {

Cache::Cache(std::filesystem::path folder)
    : folder(std::move(folder)), tool(std::hash<std::string>()(readFile("/proc/self/exe"))) {
    std::filesystem::create_directories(this->folder);
}

std::string Cache::remember(const std::string& kind, std::string_view source,
                            const std::function<std::string()>& make) {
    char digest[48];
    std::snprintf(digest, sizeof digest, "-%zx-%zx", source.size(),
                  std::hash<std::string_view>()(source) ^ tool);
    const std::string name = kind + digest;
    const auto file = folder / name;
    if (std::filesystem::is_regular_file(file)) {
        std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now());
        return readFile(file);
    }
    std::string content = make();
    // The content is written to a file with another name first. Otherwise a build that is stopped, or two threads
    // with the same work, could leave an incomplete file.
    std::ostringstream unfinishedName;
    unfinishedName << name << '.' << std::this_thread::get_id();
    const auto unfinished = folder / unfinishedName.str();
    writeFile(unfinished, content);
    std::filesystem::rename(unfinished, file);
    return content;
}

void Cache::sweep() {
    constexpr std::chrono::hours KEPT(24 * 7);
    const auto oldest = std::filesystem::file_time_type::clock::now() - KEPT;
    std::error_code isGone;  // another build may sweep as well
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.last_write_time(isGone) < oldest && !isGone) std::filesystem::remove(entry.path(), isGone);
}

}  // namespace assetc
