#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace assetc {

// Keeps results that are slow to make in a folder of the build tree. Their file names are hashes of everything that
// they are made from, including this program.
class Cache {
public:
    explicit Cache(std::filesystem::path folder);

    std::string remember(const std::string& kind, std::string_view source,
                         const std::function<std::string()>& make);

    // Removes what nobody has asked for in a week. Until then, the results of several versions stay side by side.
    void sweep();

private:
    std::filesystem::path folder;
    size_t tool;
};

}  // namespace assetc
