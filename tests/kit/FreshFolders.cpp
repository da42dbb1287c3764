#include "kit/FreshFolders.hpp"

#include <cstdlib>
#include <filesystem>

namespace kit {

namespace {

// Puts the folders into memory if there is plenty of it, because flushing files to a disk is slow.
std::filesystem::path place() {
    constexpr std::uintmax_t PLENTY = 1 << 30;
    const std::filesystem::path memory = "/dev/shm";
    std::error_code none;
    const auto room = std::filesystem::space(memory, none);
    return !none && room.available > PLENTY ? memory : std::filesystem::temp_directory_path();
}

rt::Path makeRoot() {
    std::string name = place() / "world-XXXXXX";
    return rt::Path(mkdtemp(name.data()));
}

}  // namespace

FreshFolders::FreshFolders() : root(makeRoot()) {}

FreshFolders::~FreshFolders() {
    std::filesystem::remove_all(root.text());
}

}  // namespace kit
