#include "server/SampleData.hpp"

#include <sys/stat.h>

#include <filesystem>

#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "runtime/record/Types.hpp"

namespace kelo::server {

const std::vector<Machine> MACHINES{
    {"canyonrush", "Canyon Rush", "isnew grid2x2", 1, "1024 WAYS"},
    {"honeyhollow", "Honey Hollow", "featured grid1x2", 1},
    {"frostfox", "Frost Fox", "", 1},
    {"starowl", "Star Owl", "", 1},
    {"pearlreef", "Pearl Reef", "p2ponly", 1},
    {"cometcandy", "Comet Candy", "doublexp", 2},
    {"penguinexpress", "Penguin Express", "highlimit grid1x2", 1},
    {"toucantango", "Toucan Tango", "", 1},
    {"frogroyal", "Frog Royal", "", 7},
    {"crowncourt", "Crown Court", "grid2x2 doublexp", 5},
    {"midnightvault", "Midnight Vault", "haunted grid1x2", 3},
    {"pocketsevens", "Pocket Sevens", "", 1},
    {"dragonbakery", "Dragon Bakery", "purchasable", 8},
    {"moonharbour", "Moon Harbour", "featured grid1x2", COMING_SOON},
    {"teapotfortune", "Teapot Fortune", "", 9},
    {"moneymeadow", "Money Meadow", "", 6},
    {"champions", "Cup of Champions", "highlimit grid1x2", 11},
    {"giftgarden", "Gift Garden", "", COMING_SOON},
};
// A game that is a web page. The desktop app can download and serve it, but has no web view to show it.
constexpr Machine WEB_MACHINE{"paperparade", "Paper Parade", "tessel", 1};

// Players' counts are stored in this order, so a new award may only be added at the end. A goal that is lowered stays in
// the row as `goalBefore`, which tells who has got the award's coins. None may be raised: players would lose the award, and
// could win it twice.
const std::vector<Award> AWARDS = [] {
    std::vector<Award> all{
        {"CanyonFreeSpins", "canyonrush", Count::freeSpinRounds, 3},
        {"CanyonBigWins", "canyonrush", Count::bigWins, 3},
        {"MoneyBags", "", Count::won, 5'000'000, 100'000},
        {"FirstStep", "", Count::spins, 1, 100'000},
        {"Gifter", "", Count::giftsSent, 1, 100'000},
        {"Buddy", "", Count::giftsClaimed, 2, 100'000},
        {"CrowdPleaser", "", Count::giftsSent, 10, 150'000},
        {"Socialite", "", Count::giftsClaimed, 20, 200'000},
        {"Networker", "", Count::giftsSent, 50, 400'000},
        {"MasterClass", "", Count::staked, 10'000'000, 100'000},
        {"CleanUpJob", "", Count::wonFree, 1'000'000, 150'000},
        {"GoTheDistance", "", Count::won, 100'000'000, 1'000'000},
        {"TheBanker", "", Count::bonuses, 10'000'000, 150'000},
        {"MidasTouch", "", Count::bestWin, 2'000'000, 200'000},
        {"ReelFever", "", Count::spins, 1000, 200'000},
        {"ChartTopper", "", Count::timesOnTop, 1, 500'000},
        {"CanyonBulls", "canyonrush", Count::bulls, 3},
        {"CanyonEagles", "canyonrush", Count::eagles, 3},
        {"CanyonWagons", "canyonrush", Count::wagons, 3},
        {"CanyonCactuses", "canyonrush", Count::cactuses, 3},
        {"CanyonSuns", "canyonrush", Count::moreFreeSpins, 3},
        {"CanyonHorseshoes", "canyonrush", Count::twinWilds, 3},
        {"CanyonMultiplied", "canyonrush", Count::multiplied, 1},
        {"CanyonManyWins", "canyonrush", Count::manyWins, 1},
        {"CanyonStreaks", "canyonrush", Count::streaks, 3},
        {"CanyonHugeWins", "canyonrush", Count::hugeWins, 3},
        {"CanyonGiantWin", "canyonrush", Count::giantWins, 1},
        {"CanyonRichRounds", "canyonrush", Count::richRounds, 3},
        {"CanyonLongRound", "canyonrush", Count::longRounds, 1},
        {"CanyonHighStakes", "canyonrush", Count::highStakes, 1},
    };
    const auto addBadges = [&all](std::initializer_list<const char*> machines) {  // for the classic game
        for (const char* machine : machines)
            for (auto [id, count] : {std::pair{"Heroes", Count::heroes},
                                     {"Charms", Count::charms},
                                     {"Wilds", Count::twinWilds},
                                     {"BigWins", Count::bigWins}})
                all.push_back({id, machine, count, 3});
    };
    addBadges({"honeyhollow", "frostfox", "starowl", "pearlreef", "cometcandy", "penguinexpress",
               "toucantango", "frogroyal", "crowncourt", "midnightvault", "pocketsevens", "dragonbakery",
               "teapotfortune", "moneymeadow", "champions"});
    return all;
}();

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

Ref<AchievementVO> achievement(const Award& award) {
    const std::size_t index = std::size_t(&award - AWARDS.data());
    return filled<AchievementVO>({{"Index", index},
                                  {"AchievementType", award.id},
                                  {"GameSkin", award.machine},
                                  {"IsTrophy", award.machine.empty()},
                                  {"Name", award.id},
                                  {"Description", ""},
                                  {"BonusCoins", award.coins},
                                  {"BonusCount", award.goal},
                                  {"AchievementCategory", 1},
                                  {"AchievementCategorySort", index}});
}

Ref<OpenGiftSpecificationVO> openGift(const char* name) {
    return filled<OpenGiftSpecificationVO>({{"OpenGiftName", name},
                                            {"MaxOpenGiftUniqueClaimants", 5},
                                            {"MaxDailyOpenGiftCount", 10},
                                            {"OpenGiftExpiry", 3 * DateUtils::MILLISECONDS_IN_A_DAY / 1_ms},
                                            {"CoinsAmount", OPEN_GIFT_COINS},
                                            {"GameSkin", ""}});
}

// The address of a tile's picture, as in "icons/starowl_50.RELEASE.png". The app loads such a picture only when its name
// is new, so the release is the time of its last change.
std::string tilePicture(const std::string& host, const rt::Path& files, const std::string& folder,
                        const std::string& name) {
    struct stat file {};
    stat((files / folder / (name + ".png")).c_str(), &file);
    return "http://" + host + "/static/" + folder + "/" + name + "." + std::to_string(file.st_mtime) + ".png";
}

Value iconOf(const Machine& machine, const std::string& host, const rt::Path& files) {
    Value all = Value::map();
    for (const std::string size : {"50", "75"})
        all.set(size + "%", tilePicture(host, files, "icons", std::string(machine.id) + "_" + size));
    return all;
}

std::vector<std::string> flagsOf(const Machine& machine) {
    return StringTools::split(machine.flags, ' ');
}

// The release of a machine's code or pictures on the static host, as in "slot_canyonrush.RELEASE.module".
std::optional<std::string> releaseIn(const std::filesystem::path& folder, const std::string& name) {
    constexpr std::string_view ENDING = ".module";
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (const std::string file = entry.path().filename(); file.starts_with(name + "."))
            return file.substr(name.size() + 1, file.size() - name.size() - 1 - ENDING.size());
    return {};
}

std::filesystem::path packagesIn(const rt::Path& files) {
    return std::filesystem::path(files.text()) / "slots/android";
}

Value entryOf(const Machine& machine, const std::string& host, const rt::Path& files) {
    const std::string id(machine.id);
    const auto packages = packagesIn(files);
    Value entry = Value::map(
        {{"skin", machine.id},
         {"name", machine.name},
         {"footer_text", machine.footer},
         {"minimum_version", "0.0.0"},
         {"minimum_level", machine.level},
         {"preview", machine.level == COMING_SOON},
         {"skin_version", releaseIn(packages / "slots", "slot_" + id).value_or("1")},
         {"skin_asset_version", releaseIn(packages / "phone", "assets_" + id + "_phone_etc").value_or("1")},
         {"signature", signatureOf(machine)},
         {"icon", iconOf(machine, host, files)}});
    Value flags = Value::list();
    for (const std::string& flag : flagsOf(machine)) flags.add(flag);
    entry.set("flags", flags);
    // The app has its own texts for ribbons, but shows a ribbon only if there is a text here.
    for (const char* flag : {"isnew", "featured", "p2ponly", "highlimit", "haunted"})
        if (machine.has(flag)) entry.set("style", Value::map({{"header_text", flag}}));
    return entry;
}

// Where a message is shown, and where a tap on it leads.
constexpr const char *POP_UP = "Popup", *LOBBY = "Lobby";
constexpr const char *TO_ADDRESS = "url", *TO_STORE = "1000", *TO_VIP = "1001";

struct Message {
    std::string id, picture;
    const char *place, *click;
    std::string address = {};  // "/..." is a place within the app
    int perDay = 1;            // 0: always
};

Value document(const std::string& host, const rt::Path& files, const std::vector<Message>& messages) {
    Value all = Value::list();
    for (const Message& message : messages) {
        Value sizes =
            Value::map({{"FullSize", "http://" + host + "/static/motd/" + message.picture + "_full.png"},
                        {"HalfSize", tilePicture(host, files, "motd", message.picture + "_half")}});
        all.add(Value::map({{"Id", message.id},
                            {"Placement", message.place},
                            {"ClickType", message.click},
                            {"ClickUrl", message.address},
                            {"DisplayFrequency", message.perDay},
                            {"Images", Value::map({{"en", sizes}})}}));
    }
    return Value::map({{"ResponseData", Value::map({{"Messages", all}})}});
}

}  // namespace

// ---- Friends

namespace {

// Women's and men's names alternate. No name is in both lists.
constexpr std::string_view FRIEND_NAMES =
    "Eve Ben Cleo Noah Mila Oscar Lena Hugo Ruth Ivan Nora Felix Zoe Karl Tess Amir Jade Leo Olga Samir "
    "Ines Jonas Maya Paul Alma Emil Rosa Theo Iris Max Vera Erik Lucy Omar Hana Nils Clara Rafael Edith "
    "Bruno "
    "Freya Victor Sonja Gabriel Anna Dario Greta Milo Paula Simon Kira Jan Elif Finn Yuki Marek Nina Tomas "
    "Wanda Boris";
constexpr std::string_view OTHER_NAMES =
    "Agnes Carl Bianca Diego Celia Elias Delia Frank Elsa Georg Flora Henry Gina Isaac Helen Jacob Irma "
    "Kenji "
    "Julia Liam Katja Marco Laura Nico Marta Oliver Naomi Pedro Olivia Quentin Petra Robin Renata Stefan "
    "Sara "
    "Tariq Tina Ulf Uma Vito Viola Walter Wilma Xaver Yara Yusuf Zelda Zeno Alice Adam Bella Basil Carmen "
    "Cyril Diana Dennis Emma Edgar Fiona Fabian";
// There are portraits for these initials only.
constexpr const char* LAST_NAMES[] = {"Holm",  "Ordóñez", "Marsh", "Keller", "Silva", "Berg",
                                      "Lopez", "Reyes",   "Stone", "Okoye",  "Hale"};

std::vector<Friend> people(const std::string& prefix, int firstNumber, std::string_view names,
                           std::size_t firstFamily = 0) {
    std::vector<Friend> all;
    for (const std::string& name : StringTools::split(names, ' ')) {
        const std::size_t i = all.size();
        all.push_back({prefix + std::to_string(firstNumber + int(i)), name,
                       LAST_NAMES[(firstFamily + i) % std::size(LAST_NAMES)], i % 2 ? "male" : "female"});
    }
    return all;
}

}  // namespace

const std::vector<Friend>& friends() {
    static const std::vector<Friend> all = [] {
        std::vector<Friend> all{{"1001", "Ada", "Lind", "female", true},
                                {"1002", "Dana", "Reed", "female", true}};
        for (Friend& known : people("", 2001, FRIEND_NAMES)) {
            known.won = 150'000. * (int(all.size()) * 37 % 61);  // in a mixed order
            all.push_back(std::move(known));
        }
        return all;
    }();
    return all;
}

const std::vector<Friend>& strangers() {
    static const std::vector<Friend> all = people("invite-", 3001, OTHER_NAMES);
    return all;
}

const std::vector<Friend>& champions() {
    static const std::vector<Friend> all = [] {
        std::vector<Friend> all = people("", 4001, OTHER_NAMES, 5);
        for (Friend& known : all) {
            const int place = int(&known - all.data()) * 37 % 60 + 2;  // in a mixed order
            known.won = 100 * std::floor(51'234. * place * place / 61);
        }
        return all;
    }();
    return all;
}

// ---- Levels

// The first levels come quickly. The steps then grow faster than the bonuses: from level 20 on, these give back less than
// 2.5 % of all bets, so that nobody can gain for ever.
double requiredXp(unsigned level) {
    const double steps = level * (level - 1.);
    return std::max(500 * steps, 30. * level * level * steps);
}

double levelBonus(unsigned level) {
    return level < 2 ? 0 : 100'000. * level;
}

double allocationCoins(unsigned level) {
    return 240'000 + 40'000. * (level - 1);
}

unsigned levelAt(double xp) {
    unsigned level = 1;
    while (level < LEVELS && requiredXp(level + 1) <= xp) ++level;
    return level;
}

Ref<GameSpecificationVO> gameSpecification() {
    auto specification =
        filled<GameSpecificationVO>({{"Version", GAME_VERSION},
                                     {"AllocationFrequency", DateUtils::MILLISECONDS_IN_AN_HOUR / 1_ms},
                                     {"SpinCounterThresholds", Value::list()},
                                     {"IosAssetCacheExpiry", 30},
                                     {"AndroidAssetCacheExpiry", 30}});
    specification->Levels = std::vector<Ref<LevelVO>>();
    for (unsigned level = 1; level <= LEVELS; ++level) specification->Levels.push_back(levelRecord(level));
    specification->Achievements = std::vector<Ref<AchievementVO>>();
    for (const Award& award : AWARDS) specification->Achievements.push_back(achievement(award));
    specification->OpenGiftSpecifications = {openGift("LevelUp"), openGift("TrophyUnlocked"),
                                             openGift("BadgeUnlocked"), openGift("DailySpin")};
    specification->AdPartnerSpecifications = rt::make<AdPartnerSpecificationsVO>();
    specification->AdPartnerSpecifications->AppLovinSpecification = rt::make<AppLovinSpecificationVO>();
    return specification;
}

bool Machine::has(std::string_view flag) const {
    const auto own = flagsOf(*this);
    return std::find(own.begin(), own.end(), flag) != own.end();
}

std::string signatureOf(const Machine& machine) {
    return std::string(machine.id) + "-1";
}

std::string skuBefore(const Package& package) {
    return std::string(package.sku) + (package.priceBefore == package.price ? "" : "_before");
}

const Machine* machineOf(std::string_view id) {
    auto found = std::find_if(MACHINES.begin(), MACHINES.end(),
                              [&](const Machine& machine) { return machine.id == id; });
    return found != MACHINES.end() ? &*found : id == WEB_MACHINE.id ? &WEB_MACHINE : nullptr;
}

Value lobbyMetadata(const std::string& host, const rt::Path& files, bool isDebug, bool withWelcome,
                    bool withDoubleBonus) {
    Value flags = Value::map({{"signature", "lobby-1"},
                              {"bonusinterval", BONUS_INTERVAL / 60_s},
                              {"lobbymusic", "lobbymusic.wav"}});
    if (withWelcome) flags.set("welcomebonusenabled", true);
    if (withDoubleBonus) flags.set("bonusmultiplier", true);
    Value machines = Value::list();
    for (const Machine& machine : MACHINES) machines.add(entryOf(machine, host, files));
    if (isDebug) {
        flags.set("tempunlock", true);
        machines.add(entryOf(WEB_MACHINE, host, files));
        flags.set("wrapperversion", "1");
    }
    return Value::map({{"RefreshInterval", 300},
                       {"style", Value::map({{"lobby_bg_colour", "#2A0E3F"}})},
                       {"flags", flags},
                       {"skins", machines}});
}

// Each day has one pop-up, either from here or from messageOfTheStore().
Value messagesOfTheDay(const std::string& host, const rt::Path& files, int today) {
    std::vector<Message> messages{{"vip-tile", "vip", LOBBY, TO_VIP, "", 0}};
    if (today % 3 == 0)
        messages.push_back({"honey-hollow", "honey", POP_UP, TO_ADDRESS, "/slot/honeyhollow"});
    if (today % 3 == 2) messages.push_back({"welcome-back", "welcome", POP_UP, TO_STORE});
    return document(host, files, messages);
}

Value messageOfTheStore(const std::string& host, const rt::Path& files, int today) {
    if (today % 3 != 1) return document(host, files, {});
    return document(host, files, {{"full-vault", "vault", POP_UP, TO_STORE}});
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
