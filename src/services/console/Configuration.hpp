#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

// Names of the parameters with which a link or an app request can start the app, in lower case.
struct Q9ExternalParameterName {
    // Which advertising partner brought the player
    static constexpr const char *PAID_PARTNER_ID = "partnerid", *PAID_AD_ID = "adid",
                                *PAID_ACQUISITION_TAG_1 = "kelo_st1", *PAID_ACQUISITION_TAG_2 = "kelo_st2",
                                *PAID_ACQUISITION_TAG_3 = "kelo_st3";
    // Which friend brought the player
    static constexpr const char *OPEN_GIFT_ID = "ogid", *VIRAL_UTT = "kelo_utt", *VIRAL_TAG_2 = "kelo_vir2",
                                *GENERIC_KELO_TRACKING_REFERENCE = "keloref";
};

// The app's settings as the console reads them. The console and the lobby share one map of them.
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
    std::string server() const;            // these three throw when their setting is missing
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
