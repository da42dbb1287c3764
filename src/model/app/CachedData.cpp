#include "model/app/CachedData.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/amf/Amf3.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/loop/Loop.hpp"

namespace kelo {

using namespace rt;

static constexpr const char *CLAIMED_GIFTS = "claimedGifts", *SLOTS_DATES = "slotsDates",
                            *COIN_GIFT_HISTORY = "CoinExclusion";

MobileCachedDataProxy::MobileCachedDataProxy()
    : _settings(make<Settings>(folders().storage / "settings")), _secrets(folders().storage) {}

void MobileCachedDataProxy::store(std::string_view key, Value value) {
    _settings->set(key, std::move(value));
    flush();
}

void MobileCachedDataProxy::flush() {
    if (auto failure = _settings->flush())
        logger<MobileCachedDataProxy>().warning(std::string("Failed to write cacheData to disk: ") +
                                                failure->what());
}

Date MobileCachedDataProxy::retrieveDate(std::string_view key) const {
    return _settings->get(key).toDate();
}

Secret MobileCachedDataProxy::retrieveCredentials() {
    if (auto failure = _secrets.takeOver(*_settings, CachedSetting::HOLLIN_LOGIN_CREDENTIALS))
        logger<MobileCachedDataProxy>().warning(std::string("The credentials stay where they were: ") +
                                                failure->what());
    return _secrets.get(CachedSetting::HOLLIN_LOGIN_CREDENTIALS);
}

void MobileCachedDataProxy::storeCredentials(const Secret& credentials) {
    if (auto failure = _secrets.set(CachedSetting::HOLLIN_LOGIN_CREDENTIALS, credentials))
        logger<MobileCachedDataProxy>().warning(std::string("The credentials are not stored: ") +
                                                failure->what());
}

Value MobileCachedDataProxy::times(const char* key) const {
    if (!_settings->get(key).isMap()) _settings->set(key, Value::map());
    return _settings->get(key);
}

void MobileCachedDataProxy::updateClaimedGiftsCookie(const std::vector<std::string>& ids, Date time) {
    for (const std::string& id : ids) times(CLAIMED_GIFTS).set(id, time.ms / 1_ms);
}

void MobileCachedDataProxy::pruneClaimedGiftsCookie(Date now, Ms maximumAge) {
    Value kept = Value::map();
    for (const auto& [id, time] : times(CLAIMED_GIFTS).members())
        if (now - time.toDate() <= maximumAge) kept.set(id, time);
    _settings->set(CLAIMED_GIFTS, kept);
}

bool MobileCachedDataProxy::isUnclaimedGift(const std::string& id) const {
    return times(CLAIMED_GIFTS)[id].isAbsent();
}

void MobileCachedDataProxy::setCoinGiftFilterHistory(const Value& history) {
    _settings->set(COIN_GIFT_HISTORY, deflated(amf3::write(history)));
}

Value MobileCachedDataProxy::getCoinGiftFilterHistory() const {
    try {
        return amf3::read(*inflated(_settings->get(COIN_GIFT_HISTORY).bytes()));
    } catch (const Error&) { return Value::map(); }
}

Date MobileCachedDataProxy::getSlotLastPlayedOrNull(const std::string& slotId) const {
    return times(SLOTS_DATES)[slotId].toDate();
}

Date MobileCachedDataProxy::resetSlotLastPlayed(const std::string& slotId) {
    Date now = DateUtils::now();
    times(SLOTS_DATES).set(slotId, now.ms / 1_ms);
    logger<MobileCachedDataProxy>().info("Resetting LastPlayed: [" + slotId + ": " +
                                         DateUtils::format("Y-m-d", now) + "]");
    return now;
}

void MobileCachedDataProxy::clearSlotLastPlayedData(const std::string& slotId) {
    times(SLOTS_DATES).erase(slotId);
}

}  // namespace kelo
