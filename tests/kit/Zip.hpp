#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace kit {

struct ZipFile {
    std::string name, content = {};
    std::uint32_t mode = 0100644;
    std::uint16_t flags = 0, packing = 0;
    std::int64_t liedSize = -1;  // a false uncompressed size; -1: the true one
};

// Makes a ZIP archive, also a malicious one: names, modes and sizes are written without any checks.
std::string zipped(const std::vector<ZipFile>& files);

}  // namespace kit
