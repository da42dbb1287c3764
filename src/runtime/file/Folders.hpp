#pragma once
#include "runtime/file/Path.hpp"

namespace rt {

// Where the app keeps its files. The app makes one at its start, each test its own.
class Folders {
public:
    Folders(Path install, Path storage, Path cache, Path temp);
    ~Folders();
    Folders(const Folders&) = delete;

    static Folders ofUser(Path install, std::string_view app);  // at the places that a desktop has for them

    const Path install;  // what the app came with; never written
    const Path storage;  // what must last
    const Path cache;    // what can be fetched again
    const Path temp;     // what is of no use after a start
};

Folders& folders();

}  // namespace rt
