#pragma once
#include "runtime/file/File.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/store/Settings.hpp"

namespace rt {

// Keeps secrets on disk, encrypted. The key is in a file beside them that only the user can read; a phone port keeps
// it in the system's key store.
class SecretStore {
public:
    explicit SecretStore(const Path& folder) : _file(folder / "secrets"), _keyFile(folder / "secrets.key") {}

    Secret get(std::string_view name) const;  // empty when there is none
    file::Failure set(std::string_view name, const Secret& secret);
    file::Failure erase(std::string_view name);
    file::Failure takeOver(Settings& plain, std::string_view name);  // moves a secret here from the settings

private:
    Result<Secret> key() const;  // empty when there is none

    const Path _file, _keyFile;
};

}  // namespace rt
