#include "kit/FreshFolders.hpp"

#include <cstdlib>
#include <filesystem>

namespace kit {

namespace {

rt::Path makeRoot() {
    std::string name = std::filesystem::temp_directory_path() / "world-XXXXXX";
    return rt::Path(mkdtemp(name.data()));
}

}  // namespace

FreshFolders::FreshFolders() : root(makeRoot()) {}

FreshFolders::~FreshFolders() {
    std::filesystem::remove_all(root.text());
}

}  // namespace kit
