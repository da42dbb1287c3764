#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/store/SecretStore.hpp"
#include "runtime/value/String.hpp"

namespace kelo {

using rt::Date;

struct CachedSetting {
    static constexpr std::string_view
        MUTE = "com.hollin.slots.mute",
        MOTD_COUNTER = "com.hollin.slots.motd.counter", INSTALL_DATE = "com.hollin.slots.install.date",
        DAYS_SINCE_PROFILE_CREATED = "com.kelo.slots.mobile.daysSinceInstall",
        CURRENT_LOGIN_PLATFORM_TYPE =
            "com.hollin.slots.user.platform",  // a LoginPlatformType's number; empty after a logout
        LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE = "com.hollin.slots.user.last.platform",
        LAST_CACHE_CLEAN_DATE = "com.hollin.slots.cache.lastrun",
        MERGE_PROMPT = "com.hollin.slots.merge.prompt",
        MERGE_LAST_BALANCE_THRESHOLD = "com.hollin.slots.merge.lastbalance",
        HOLLIN_SAVE_CREDENTIALS = "com.hollin.slots.hollin.savecredentials",
        HOLLIN_LOGIN_CREDENTIALS = "com.hollin.slots.hollin.credentials",  // in the secret store
        BIG_WIN_EARNED = "com.kelo.slots.mobile.showrate", FACEBOOK_USER_DEP = "FBUser",
        FACEBOOK_USER_DEP2 = "com.hollin.slots.facebook.user",
        FACEBOOK_PUBLISH_SUPPRESS_PROMPTS = "com.hollin.slots.facebook.publish.suppress",
        FACEBOOK_PUBLISH_LAST_ASKED = "com.hollin.slots.facebook.publish.asked",
        FACEBOOK_EMAIL_BIRTHDAY_LAST_ASKED = "com.hollin.slots.facebook.email.asked";
};

// What the app keeps on the device between its runs.
class MobileCachedDataProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseCachedDataProxy";
    MobileCachedDataProxy();

    void store(std::string_view key, rt::Value value);  // written at once
    void storeDate(std::string_view key, Date date) { store(key, date.ms / 1_ms); }
    rt::String retrieve(std::string_view key) const { return _settings->get(key).toText(); }
    int retrieveInt(std::string_view key) const { return _settings->get(key).toInt(); }
    Date retrieveDate(std::string_view key) const;  // none when it was never stored
    void flush();

    rt::Secret retrieveCredentials();
    void storeCredentials(const rt::Secret& credentials);

    bool mute() const { return retrieve(CachedSetting::MUTE) == "true"; }
    void setMute(bool mute) { store(CachedSetting::MUTE, mute ? "true" : "false"); }

    // These change the store in memory; the next flush writes them.
    void updateClaimedGiftsCookie(const std::vector<std::string>& ids, Date time);
    void pruneClaimedGiftsCookie(Date now, rt::Ms maximumAge);
    bool isUnclaimedGift(const std::string& id) const;

    void setCoinGiftFilterHistory(const rt::Value& history);
    // Nothing in the app reads the history back yet. An empty map when there is none.
    rt::Value getCoinGiftFilterHistory() const;

    Date getSlotLastPlayedOrNull(const std::string& slotId) const;
    Date resetSlotLastPlayed(const std::string& slotId);
    void clearSlotLastPlayedData(const std::string& slotId);

private:
    rt::Value times(const char* key) const;  // a map of times by id, created when it is missing

    rt::Ref<rt::Settings> _settings;
    rt::SecretStore _secrets;
};

}  // namespace kelo
