#pragma once
#include "runtime/file/Path.hpp"

namespace rt {

// The folders for the app's files. The app creates this object when it starts, and each test creates its own.
class Folders {
public:
    Folders(Path install, Path storage, Path cache, Path temp);
    ~Folders();
    Folders(const Folders&) = delete;

    static Folders ofUser(Path install, std::string_view app);  // where desktop systems keep such files

    const Path install;  // the files that the app came with; read only
    const Path storage;  // files that must be kept
    const Path cache;    // files that can be downloaded again
    const Path temp;     // files that are useless after a restart
};

Folders& folders();

}  // namespace rt
