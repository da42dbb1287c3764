#pragma once
#include "runtime/file/Folders.hpp"

namespace kit {

// A test's own folders. They are empty at first, and removed after the test.
class FreshFolders {
public:
    FreshFolders();
    ~FreshFolders();

    const rt::Path root;
    rt::Folders folders{root / "install", root / "storage", root / "cache", root / "temp"};
};

}  // namespace kit
