#pragma once
#include "runtime/file/File.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/store/Settings.hpp"

namespace rt {

// Secrets that outlast the process, encrypted. The key lies beside them, for the user alone; a phone keeps it in the
// system's own store.
class SecretStore {
public:
    explicit SecretStore(const Path& folder) : _file(folder / "secrets"), _keyFile(folder / "secrets.key") {}

    Secret get(std::string_view name) const;  // empty when there is none
    file::Failure set(std::string_view name, const Secret& secret);
    file::Failure erase(std::string_view name);
    file::Failure takeOver(Settings& plain, std::string_view name);  // from where it lay in the clear

private:
    Result<Secret> key() const;  // empty when there is none

    const Path _file, _keyFile;
};

}  // namespace rt
