#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/signal/Signal.hpp"
#include "services/platform/PlatformRecords.hpp"

// Facebook's Graph API, which knows the player and the player's friends.

namespace kelo {

struct FacebookGraphRequest {
    std::string path;                                 // "/me"; may contain a fixed query: "/me?fields=id"
    rt::http::Method method = rt::http::Method::get;  // a POST is not repeated: it may have arrived
    std::vector<rt::http::Field> variables = {};
};

class FacebookGraph {
public:
    static constexpr int MAX_RETRIES = 3;

    FacebookGraph(std::string address, Secret accessToken)  // the address contains the version of the API
        : _address(std::move(address)), _accessToken(std::move(accessToken)) {}

    using Done = rt::Callback<Value, Ref<Q9Error>>;  // the reply, or the error
    void invokeRequest(FacebookGraphRequest request, Done done) const;

private:
    const std::string _address;
    const Secret _accessToken;
};

namespace FacebookUtils {
Q9GenderType getGender(std::string_view text);
Date parseDateFromFacebook(const std::string& text);  // "02/15/1990"; none without a year
Ref<Q9PlatformFriendVO> parseFacebookFriend(const Value& user);
Ref<Q9PlatformInvitableFriendVO> parseFacebookInvitableFriend(const Value& user);
Ref<Q9PlatformCurrentUserVO> parseFacebookCurrentUser(const Value& user, const std::string& graphAddress);
}  // namespace FacebookUtils

}  // namespace kelo
