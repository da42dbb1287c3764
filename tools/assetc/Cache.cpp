#include "Cache.hpp"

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
    {
        const std::lock_guard lock(mutex);
        used.insert(name);
    }
    const auto file = folder / name;
    if (std::filesystem::is_regular_file(file)) return readFile(file);
    std::string content = make();
    // Neither a build that is stopped half-way nor two threads with equal work may leave half a file here.
    std::ostringstream unfinishedName;
    unfinishedName << name << '.' << std::this_thread::get_id();
    const auto unfinished = folder / unfinishedName.str();
    writeFile(unfinished, content);
    std::filesystem::rename(unfinished, file);
    return content;
}

void Cache::sweep() {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!used.contains(entry.path().filename())) std::filesystem::remove(entry.path());
    }
}

}  // namespace assetc
