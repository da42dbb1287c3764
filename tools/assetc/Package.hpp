#pragma once

#include <filesystem>
#include <string>

namespace assetc {

struct Order {
    std::filesystem::path assets;  // the sources
    std::filesystem::path output;  // gets package/, static/, slots/ and the cache
    std::string environment;       // of the "config" file
};

// Makes everything that the app is installed with or downloads. Returns how many pictures are placeholders.
size_t buildPackage(const Order& order);

}  // namespace assetc
