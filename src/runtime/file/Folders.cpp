#include "runtime/file/Folders.hpp"

#include <cstdlib>

#include "runtime/object/Error.hpp"

namespace rt {

namespace {

Folders* s_folders = nullptr;

Path userFolder(const char* variable, std::string_view belowHome) {
    if (const char* given = std::getenv(variable); given && *given == '/') return Path(given);
    const char* home = std::getenv("HOME");
    if (!home) fail(0, "The user has no home folder");
    return Path(std::string(home) + std::string(belowHome));
}

}  // namespace

Folders::Folders(Path install, Path storage, Path cache, Path temp)
    : install(std::move(install)),
      storage(std::move(storage)),
      cache(std::move(cache)),
      temp(std::move(temp)) {
    s_folders = this;
}

Folders::~Folders() {
    s_folders = nullptr;
}

Folders Folders::ofUser(Path install, std::string_view app) {
    Path cache = userFolder("XDG_CACHE_HOME", "/.cache") / app;
    return Folders(std::move(install), userFolder("XDG_DATA_HOME", "/.local/share") / app, cache / "files",
                   cache / "temp");
}

Folders& folders() {
    return *s_folders;
}

}  // namespace rt
