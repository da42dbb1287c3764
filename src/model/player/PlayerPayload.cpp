#include "model/player/PlayerPayload.hpp"

#include "common/utils/Dates.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

using rt::String;
using rt::Value;

namespace {

std::string dateText(Date date) {
    return date.isNone() ? "0001-01-01T00:00:00Z" : DateUtils::createISO8601Date(date);
}

// What both services need to know.
struct Player {
    explicit Player(const rt::Core& core) {
        auto& session = core.proxy<MobileSessionProxy>();
        if (auto locale = session.connection().locale()) {
            country = locale->CountryCodeIso3166;
            regionCode = locale->Region;
        }
        auto profile = core.proxy<PlayerProfileProxy>().playerProfile();
        created = profile->Created;
        level = profile->Level;
        thirdPartyId = profile->ThirdPartyId;
        corvaneProfileId = profile->CorvaneProfileId;
        localeCode = core.proxy<LocaleProxy>().primaryLocaleCode();
        platform = valueOf(session.connection().paymentPlatform().value_or(Q9PaymentPlatform::UNKNOWN));
        appVersionNumber = session.appVersion.version();
    }
    Date created;
    double level = 0;
    String country, localeCode, regionCode, platform, corvaneProfileId, thirdPartyId, appVersionNumber;
};

struct QuarryRequestPayload final : IPlayerPayload {
    explicit QuarryRequestPayload(const rt::Core& core)
        : player(core),
          utcTimeOffset(core.proxy<PlayerProfileProxy>().playerProfile()->UtcTimeOffset),
          osversion(core.proxy<MobileSessionProxy>().osVersion) {}

    Value serialiseForRequest() const override {
        return Value::map({{"AppVersion", player.appVersionNumber},
                           {"Country", player.country},
                           {"Created", dateText(player.created)},
                           {"Level", player.level},
                           {"LocaleCode", player.localeCode},
                           {"Platform", player.platform},
                           {"RegionCode", player.regionCode},
                           {"ThirdPartyId", player.thirdPartyId},
                           {"UserId", player.corvaneProfileId},
                           {"UtcTimeOffset", utcTimeOffset},
                           {"osversion", osversion.isNone() ? String("") : osversion}});
    }
    Value serialiseForMOTDRequest() const override {
        Value payload = serialiseForRequest();
        if (player.regionCode.isNone()) payload.set("RegionCode", "");
        return Value::map({{"payload", payload}});
    }

    const Player player;
    const int utcTimeOffset;
    const String osversion;
};

struct ControlPlayerPayload final : IPlayerPayload {
    explicit ControlPlayerPayload(const rt::Core& core) : player(core) {
        balance = core.proxy<BalanceProxy>().balance();
        if (balance == 0) balance = core.proxy<PlayerProfileProxy>().playerProfile()->Coins;  // not set yet
    }

    Value serialiseForRequest() const override {
        return Value::map({{"balance", balance},
                           {"level", player.level},
                           {"time_offset", 0},
                           {"install_date", dateText(player.created)},
                           {"locale", player.localeCode},
                           {"country", player.country},
                           {"region_code", player.regionCode},
                           {"app_version", player.appVersionNumber},
                           {"third_party_id", player.thirdPartyId},
                           {"partner_id", "nan"},
                           {"registered_for_notifications", false},
                           {"corvane_profile_id", player.corvaneProfileId},
                           {"platform", player.platform}});
    }
    Value serialiseForMOTDRequest() const override { return {}; }

    const Player player;
    double balance;
};

}  // namespace

rt::Ref<IPlayerPayload> quarryPlayerPayload(const rt::Core& core) {
    return rt::make<QuarryRequestPayload>(core);
}

rt::Ref<IPlayerPayload> playerPayload(const rt::Core& core) {
    if (core.proxy<MobileSessionProxy>().useGameControl()) return rt::make<ControlPlayerPayload>(core);
    return quarryPlayerPayload(core);
}

}  // namespace kelo
