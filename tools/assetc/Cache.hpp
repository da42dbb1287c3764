#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace assetc {

// Keeps what is slow to make in a folder of the build tree, under a digest of all that it is made from, this program
// included.
class Cache {
public:
    explicit Cache(std::filesystem::path folder);

    std::string remember(const std::string& kind, std::string_view source,
                         const std::function<std::string()>& make);

    // Removes what was not asked for in a week: whoever goes back and forth between two versions finds both.
    void sweep();

private:
    std::filesystem::path folder;
    size_t tool;
};

}  // namespace assetc
