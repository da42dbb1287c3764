#pragma once
#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Date.hpp"
#include "runtime/value/String.hpp"

namespace kelo {

class HollinLoginOutcome;

// How a player signs in with an e-mail address. It never changes; a new one takes its place.
class HollinLoginCredentials final : public rt::Object {
public:
    explicit HollinLoginCredentials(rt::String email = {}, rt::Secret password = {}, rt::Secret jws = {},
                                    rt::Secret accessToken = {}, rt::Date accessTokenExpiry = {});

    static rt::Ref<HollinLoginCredentials> deserialise(const rt::Secret& stored);  // empty when unreadable
    rt::Secret serialise() const;

    rt::Ref<HollinLoginCredentials> signedIn(const HollinLoginOutcome& outcome) const;  // with its tokens

    bool canLogin() const;
    bool hasValidAccessToken() const;

    const rt::String email;
    const rt::Secret password;
    const rt::Secret jws;  // signed by the account service, for the other servers
    const rt::Secret accessToken;
    const rt::Date accessTokenExpiry;
};

}  // namespace kelo
