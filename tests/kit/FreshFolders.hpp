#pragma once
#include "runtime/file/Folders.hpp"

namespace kit {

// Folders of a test's own, empty at first and gone with it.
class FreshFolders {
public:
    FreshFolders();
    ~FreshFolders();

    const rt::Path root;
    rt::Folders folders{root / "install", root / "storage", root / "cache", root / "temp"};
};

}  // namespace kit
