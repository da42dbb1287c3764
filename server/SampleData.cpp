#include "server/SampleData.hpp"

#include "common/utils/Dates.hpp"
#include "runtime/record/Types.hpp"

namespace kelo::server {

namespace {

constexpr unsigned LEVELS = 50;

template <class T>
Ref<T> filled(std::initializer_list<Value::Member> members) {
    auto record = rt::make<T>();
    rt::fill(*record, Value::map(members));
    return record;
}

Ref<LevelVO> levelRecord(unsigned level) {
    return filled<LevelVO>({{"Name", "Level " + std::to_string(level)},
                            {"Level", level},
                            {"RequiredXp", requiredXp(level)},
                            {"BonusCoins", levelBonus(level)},
                            {"AllocationCoins", allocationCoins(level)}});
}

Ref<AchievementVO> achievement(unsigned index, const char* id, const char* slot, double goal, double coins) {
    return filled<AchievementVO>({{"Index", index},
                                  {"AchievementType", id},
                                  {"GameSkin", slot},
                                  {"IsTrophy", !*slot},
                                  {"Name", id},
                                  {"Description", ""},
                                  {"BonusCoins", coins},
                                  {"BonusCount", goal},
                                  {"AchievementCategory", 1},
                                  {"AchievementCategorySort", index}});
}

Ref<OpenGiftSpecificationVO> openGift(const char* name) {
    return filled<OpenGiftSpecificationVO>({{"OpenGiftName", name},
                                            {"MaxOpenGiftUniqueClaimants", 5},
                                            {"MaxDailyOpenGiftCount", 10},
                                            {"OpenGiftExpiry", 3 * DateUtils::MILLISECONDS_IN_A_DAY},
                                            {"CoinsAmount", OPEN_GIFT_COINS},
                                            {"GameSkin", ""}});
}

Value pictures(const std::string& folder, const char* name, std::initializer_list<const char*> sizes) {
    Value all = Value::map();
    for (std::string size : sizes) all.set(size + "%", folder + name + "_" + size + ".png");
    return all;
}

Value message(const std::string& folder, const char* id, const char* place, const char* click, int perDay,
              const char* picture) {
    Value sizes = Value::map(
        {{"FullSize", folder + picture + "_full.png"}, {"HalfSize", folder + picture + "_half.png"}});
    return Value::map({{"Id", id},
                       {"Placement", place},
                       {"ClickType", click},
                       {"ClickUrl", ""},
                       {"DisplayFrequency", perDay},
                       {"Images", Value::map({{"en", sizes}})}});
}

}  // namespace

double requiredXp(unsigned level) {
    return 500. * level * (level - 1);
}

double levelBonus(unsigned level) {
    return level < 2 ? 0 : 10000. * level;
}

double allocationCoins(unsigned level) {
    return 12000 + 2000. * (level - 1);
}

unsigned levelAt(double xp) {
    unsigned level = 1;
    while (level < LEVELS && requiredXp(level + 1) <= xp) ++level;
    return level;
}

Ref<GameSpecificationVO> gameSpecification() {
    auto specification =
        filled<GameSpecificationVO>({{"Version", GAME_VERSION},
                                     {"AllocationFrequency", DateUtils::MILLISECONDS_IN_AN_HOUR},
                                     {"SpinCounterThresholds", Value::list()},
                                     {"IosAssetCacheExpiry", 30},
                                     {"AndroidAssetCacheExpiry", 30}});
    specification->Levels = std::vector<Ref<LevelVO>>();
    for (unsigned level = 1; level <= LEVELS; ++level) specification->Levels.push_back(levelRecord(level));
    specification->Achievements = {achievement(0, "CanyonFirstRound", "canyonrush", 1, 50000),
                                   achievement(1, "CanyonTenRounds", "canyonrush", 10, 200'000),
                                   achievement(2, "MoneyBags", "", 5'000'000, 100'000)};
    specification->OpenGiftSpecifications = {openGift("LevelUp"), openGift("TrophyUnlocked"),
                                             openGift("BadgeUnlocked"), openGift("DailySpin")};
    specification->AdPartnerSpecifications = rt::make<AdPartnerSpecificationsVO>();
    specification->AdPartnerSpecifications->AppLovinSpecification = rt::make<AppLovinSpecificationVO>();
    return specification;
}

Value lobbyMetadata(const std::string& host) {
    std::string icons = "http://" + host + "/static/icons/";
    Value canyonRush = Value::map({{"skin", "canyonrush"},
                                   {"name", "Canyon Rush"},
                                   {"header_text", ""},
                                   {"footer_text", "1024 WAYS"},
                                   {"minimum_version", "0.0.0"},
                                   {"minimum_level", 1},
                                   {"skin_version", "69"},
                                   {"skin_asset_version", "68"},
                                   {"signature", "canyonrush-1"},
                                   {"icon", pictures(icons, "canyonrush", {"39", "50", "75"})},
                                   {"flags", Value::list({"isnew"})}});
    Value moonHarbour = Value::map({{"skin", "moonharbour"},
                                    {"name", "Moon Harbour"},
                                    {"preview", true},
                                    {"minimum_level", 1},
                                    {"skin_version", "1"},
                                    {"skin_asset_version", "1"},
                                    {"icon", pictures(icons, "moonharbour", {"50", "75"})},
                                    {"flags", Value::list({"featured"})}});
    return Value::map({{"RefreshInterval", 300},
                       {"style", Value::map({{"lobby_bg_colour", "#2A0E3F"}})},
                       {"flags", Value::map({{"signature", "lobby-1"}, {"bonusinterval", BONUS_MINUTES}})},
                       {"skins", Value::list({canyonRush, moonHarbour})}});
}

Value messagesOfTheDay(const std::string& host) {
    std::string folder = "http://" + host + "/static/motd/";
    Value messages = Value::list({message(folder, "welcome-back", "Popup", "1000", 1, "welcome"),
                                  message(folder, "vip-tile", "Lobby", "1001", 0, "vip")});
    return Value::map({{"ResponseData", Value::map({{"Messages", messages}})}});
}

Value appStatus(bool online, std::string_view offlineMessage, std::string_view minimumVersion) {
    Value all = Value::map();
    for (const char* device :
         {"android_google_phone", "android_google_tablet", "android_amazon_tablet", "ios_iphone", "ios_ipad"})
        all.set(device, Value::map({{"current_version", "2.14.0"},
                                    {"min_version", minimumVersion},
                                    {"online", online},
                                    {"status_polling_interval", 300},
                                    {"offline_message", offlineMessage}}));
    return Value::map({{"version_info", all}});
}

}  // namespace kelo::server
