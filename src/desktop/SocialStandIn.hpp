#pragma once
#include <set>

#include "runtime/native/NativeContext.hpp"
#include "runtime/net/Http.hpp"

namespace rt {

// Imitates the device's social network, for a player that the local server knows. Logins and dialogs always succeed.
class SocialStandIn final : public NativeHalf {
public:
    explicit SocialStandIn(std::string server);  // "http://localhost:8090"

    std::string player = "1001";

private:
    void askFor(const Value& permissions);
    void grant(const Value& permissions);
    std::string token() const { return "local-token-" + player; }
    void sendRequest(const Value& arguments);
    Ref<http::Load> post(const std::string& page, Value members) const;

    const std::string _server;
    std::set<std::string> _granted;
    bool _isLoggedIn = false;
};

}  // namespace rt
