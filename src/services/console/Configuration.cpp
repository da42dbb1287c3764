#include "services/console/Configuration.hpp"

namespace kelo {

String ConfigurationProxy::required(const char* name, const char* complaint) const {
    String found = text(name);
    if (found.isNone()) rt::fail(0, complaint);
    return found;
}

std::string ConfigurationProxy::server() const {
    for (const char* name : {"zovavareruv", "server"})
        if (String found = text(name); !found.empty()) return found;
    rt::fail(0, "Missing required 'server' parameter in HTML container");
}

std::string ConfigurationProxy::rootAssetAddress() const {
    std::string root = required("rootAssetAddress", "Required 'rootAssetAddress' clientVar is not present");
    return isOn("versionFolders") && !version().empty() ? root + version() + "/" : root;
}

std::string ConfigurationProxy::appAddress() const {
    return required("appAddress", "appAddress param not set");
}

}  // namespace kelo
