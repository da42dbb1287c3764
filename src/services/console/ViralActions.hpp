#pragma once
#include <map>

#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// Parameters of the link that started the app, names in small letters.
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

// What other players did to draw this one in: requests that led to a start of the app, and the post behind its link.
struct ViralActionsModel {
    const LaunchParameters& launch;
    const ViralActions& appRequests;

    ViralActions getConvertedRequests() const;
    Ref<Q9ViralActionVO> getConvertedStreamPost() const;  // or none
    List<KeyValue> getActionsForDiscovery() const;        // all of them, with the numbers of their states
};

}  // namespace kelo
