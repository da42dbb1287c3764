#include "features/account/Credentials.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "runtime/amf/Amf3.hpp"
#include "runtime/file/Encoding.hpp"
#include "services/platform/AccountService.hpp"

namespace kelo {

using rt::Secret;
using rt::Value;

HollinLoginCredentials::HollinLoginCredentials(rt::String email, Secret password, Secret jws,
                                               Secret accessToken, Date accessTokenExpiry)
    : email(std::move(email)),
      password(std::move(password)),
      jws(std::move(jws)),
      accessToken(std::move(accessToken)),
      accessTokenExpiry(accessTokenExpiry) {}

static bool isGiven(const Secret& secret) {
    return !StringUtils::isEmpty(secret.reveal());
}

bool HollinLoginCredentials::canLogin() const {
    return (!StringUtils::isEmpty(email) && isGiven(jws)) || isGiven(password) || hasValidAccessToken();
}

bool HollinLoginCredentials::hasValidAccessToken() const {
    constexpr rt::Ms EXPIRY_OFFSET = 60_s;
    return isGiven(accessToken) && accessTokenExpiry - DateUtils::now() > EXPIRY_OFFSET;
}

rt::Ref<HollinLoginCredentials> HollinLoginCredentials::signedIn(const HollinLoginOutcome& outcome) const {
    return rt::make<HollinLoginCredentials>(email, password, outcome.jws, outcome.accessToken,
                                            DateUtils::now() + outcome.tokenExpirationDate);
}

Secret HollinLoginCredentials::serialise() const {
    auto member = [](const Secret& secret) { return secret.empty() ? Value(nullptr) : secret.reveal(); };
    return Secret(rt::toBase64(rt::amf3::write(Value::map({{"e", email},
                                                           {"p", member(password)},
                                                           {"j", member(jws)},
                                                           {"a", member(accessToken)},
                                                           {"ae", accessTokenExpiry}}))));
}

rt::Ref<HollinLoginCredentials> HollinLoginCredentials::deserialise(const Secret& stored) {
    if (stored.empty()) return rt::make<HollinLoginCredentials>();
    try {
        auto bytes = rt::fromBase64(stored.reveal());
        if (!bytes) rt::fail(0, "not Base64");
        const Value record = rt::amf3::read(*bytes);
        auto secret = [&record](const char* key) { return Secret(record[key].text()); };
        return rt::make<HollinLoginCredentials>(record["e"].toText(), secret("p"), secret("j"), secret("a"),
                                                record["ae"].toDate());
    } catch (const rt::Error& error) {
        logger<HollinLoginCredentials>().warning(
            std::string("Failed to deserialise stored Hollin Login Credientials [") + error.what() + "]");
        return rt::make<HollinLoginCredentials>();
    }
}

}  // namespace kelo
