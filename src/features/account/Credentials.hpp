#pragma once
#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Date.hpp"
#include "runtime/value/String.hpp"

namespace kelo {

class HollinLoginOutcome;

// What a player signs in with: an e-mail address, a password, and the tokens that the account service has given for
// them. The object never changes; new credentials are a new object.
class HollinLoginCredentials final : public rt::Object {
public:
    explicit HollinLoginCredentials(rt::String email = {}, rt::Secret password = {}, rt::Secret jws = {},
                                    rt::Secret accessToken = {}, rt::Date accessTokenExpiry = {});

    static rt::Ref<HollinLoginCredentials> deserialise(const rt::Secret& stored);  // empty when unreadable
    rt::Secret serialise() const;

    // A copy with the tokens of the outcome.
    rt::Ref<HollinLoginCredentials> signedIn(const HollinLoginOutcome& outcome) const;

    bool canLogin() const;
    bool hasValidAccessToken() const;

    const rt::String email;
    const rt::Secret password;
    const rt::Secret jws;  // a token for the other servers, signed by the account service
    const rt::Secret accessToken;
    const rt::Date accessTokenExpiry;
};

}  // namespace kelo
