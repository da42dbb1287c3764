#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

// Parameters of a launch, shared with links and app requests. All are looked up in small letters.
struct Q9ExternalParameterName {
    // Who is paid for the player...
    static constexpr const char *PAID_PARTNER_ID = "partnerid", *PAID_AD_ID = "adid",
                                *PAID_ACQUISITION_TAG_1 = "kelo_st1", *PAID_ACQUISITION_TAG_2 = "kelo_st2",
                                *PAID_ACQUISITION_TAG_3 = "kelo_st3";
    // ... or which friend sent them
    static constexpr const char *OPEN_GIFT_ID = "ogid", *VIRAL_UTT = "kelo_utt", *VIRAL_TAG_2 = "kelo_vir2",
                                *GENERIC_KELO_TRACKING_REFERENCE = "keloref";
};

// The app's settings as the console reads them. Everybody holds the same map.
class ConfigurationProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ConfigurationProxy";
    explicit ConfigurationProxy(Value parameters) : externalParameters(std::move(parameters)) {}

    const Value externalParameters;

    String text(const char* name) const { return externalParameters[name].toText(); }
    bool isOn(const char* name) const { return text(name) == "true"; }

    std::string version() const { return text("version"); }
    std::string protocol() const { return textOr("protocol", "https"); }
    std::string serverProtocol() const { return textOr("serverProtocol", "https://"); }
    std::string server() const;            // these three throw when it is not set
    std::string rootAssetAddress() const;  // of this version
    std::string appAddress() const;

private:
    std::string textOr(const char* name, const char* byDefault) const {
        String found = text(name);
        return found.empty() ? byDefault : found;
    }
    String required(const char* name, const char* complaint) const;
};

}  // namespace kelo
