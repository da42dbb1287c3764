#pragma once
#include <map>

#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// Parameters of the link that started the app. Their names are in lower case.
class LaunchParameters {
public:
    LaunchParameters(std::map<std::string, std::string> values = {}) : _values(std::move(values)) {}
    String operator[](const char* name) const {  // none when it is not there
        auto found = _values.find(name);
        return found == _values.end() ? String() : String(found->second);
    }

private:
    std::map<std::string, std::string> _values;
};

// The requests and posts of other players that have brought the player into the app.
struct ViralActionsModel {
    const LaunchParameters& launch;
    const ViralActions& appRequests;

    ViralActions getConvertedRequests() const;
    Ref<Q9ViralActionVO> getConvertedStreamPost() const;  // the post whose link started the app, or null
    List<KeyValue> getActionsForDiscovery() const;        // the ids of all, with their status as a number
};

}  // namespace kelo
