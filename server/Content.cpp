/*
 * Answers the app's requests for its status, the tiers, the lobby, offers, messages and static
 * files. addContent ties each address to a handler; the handlers build a Value and hand it to
 * page(), or look for a file. The tier and offer documents share standing(), and both also work
 * without a known player, who then counts as having 0 points and a multiplier of 1. A file is
 * looked for under its own name, then in English, and at last a text is made up for a machine that
 * has none.
 */
#include "runtime/file/File.hpp"
#include "runtime/value/Number.hpp"
#include "server/Operator.hpp"

// Documents about the app and the lobby, and the files that they refer to.

namespace kelo::server {

namespace {

Value standing(int points) {
    // TierID is the tier's index in TIERS, found by subtracting addresses. So tierAt must return a
    // reference into TIERS itself; with a copy the difference would mean nothing.
    const Tier& tier = tierAt(points);
    return Value::map({{"TierID", &tier - TIERS.data()}, {"TierName", tier.name}, {"TierPoints", points}});
}

std::string multiplierText(double multiplier) {  // the app has pictures for these characters only
    return multiplier == 1 ? "NO EXTRA" : "x" + rt::numberText(multiplier);
}

Value benefit(const char* key, const char* name, const Tier& tier) {
    // The extra is added to the tier's multiplier, not multiplied with it, so it is equally large
    // in each tier.
    const double inPlus = tier.multiplier + PLUS_EXTRA;
    return Value::map(
        {{"Key", key},
         {"Value", tier.multiplier},
         {"DisplayName", name},
         {"BenefitDisplayValue", multiplierText(tier.multiplier)},
         {"VipPlus", Value::map({{"Value", inPlus}, {"DisplayValue", multiplierText(inPlus)}})}});
}

Answer tiers(const Operator& self, const Request& request) {
    Ref<Player> player = asking(self, request);
    Value profile = standing(player ? player->vipPoints : 0);
    // The threshold is taken from the second tier, so TIERS needs at least two entries.
    profile.set("VipPlusThreshold", TIERS[1].points);
    Value all = Value::list();
    for (const Tier& tier : TIERS) {
        // Reuses standing() for the tier's own threshold, which gives the right TierID only if
        // tierAt returns this very tier for its points. The points then move from TierPoints to
        // QTP.
        Value entry = standing(tier.points);
        entry.erase("TierPoints");
        entry.set("QTP", tier.points);
        entry.set("Benefits", Value::list({benefit("COINS_PURCHASE_MULTIPLIER", "Chip packages", tier),
                                           benefit("DAILY_SPIN_BONUS_MULTIPLIER", "Daily bonus", tier),
                                           benefit("COLLECTION_BONUS_MULTIPLIER", "Hourly bonus", tier)}));
        all.add(entry);
    }
    // A membership that has run out is reported as 0, just like none at all.
    bool hasPlus = player && player->plusUntil > self.now();
    return page(
        Value::map({{"ResponseData",
                     Value::map({{"VipProfile", profile},
                                 {"VipPlusExpiresOn", hasPlus ? std::floor(player->plusUntil.ms / 1_s) : 0},
                                 {"VipConfig", all}})}}));
}

Value offer(const Package& package, int points, double multiplier) {
    // Rounded down to whole coins, and the tier's share is what remains above the package: 1001
    // coins at 1.25 give 1251.25, so a total of 1251 and a tier bonus of 250. The package's own
    // Bonus isn't part of this total.
    double total = std::floor(package.coins * multiplier);
    return Value::map(
        {{"Sku", package.sku},
         {"PreviousSku", skuBefore(package)},
         {"ItemName", package.name},
         {"NominalValue", package.price},
         {"Quantity", package.coins},
         {"Bonus", package.bonus},
         {"SignedItem", "item:" + std::string(package.sku)},
         {"VipTierPointsAwardForPurchase", package.points},
         {"TierBonusQuantity", total - package.coins},
         {"TierTotalQuantity", total},
         {"VipEligible", package.withPlus},
         {"VipInfo",
          Value::map({{"Now", Value::map({{"VipProfile", standing(points)}})},
                      {"After", Value::map({{"VipProfile", standing(points + package.points)}})}})}});
}

Answer offers(const Operator& self, const Request& request) {
    Ref<Player> player = asking(self, request);
    Value items = Value::list();
    for (const Package& package : PACKAGES)
        items.add(offer(package, player ? player->vipPoints : 0, player ? multiplierOf(self, *player) : 1));
    // The same list is sent under two keys below, so a change here reaches both.
    Value coins = Value::map({{"Title", "Get more coins"},
                              {"DefaultIndex", BEST_VALUE},
                              {"Items", items},
                              {"Message", messageOfTheStore(self.host, self.options.files, self.today())}});
    // The key is offered with a multiplier of 1, so no tier raises its quantity; the player's
    // points still matter for the standing before and after the purchase.
    Value keys = Value::map({{"Title", SLOT_KEY.name},
                             {"DefaultIndex", -1},
                             {"Items", Value::list({offer(SLOT_KEY, player ? player->vipPoints : 0, 1)})}});
    // Some brands call coins "Chips".
    return page(Value::map(
        {{"ResponseData",
          Value::map({{"Date", DateUtils::createISO8601Date(self.now())},
                      {"ImageUrl", ""},
                      {"OffersByType",
                       Value::map({{"Chips", coins}, {"Coins", coins}, {"Purchaseableslot", keys}})}})}}));
}

// The texts for a machine that has none of its own.
Answer machineTexts(std::string_view file) {
    // Takes what lies between the last slash and the last dot: "translations/EN/abc.json" gives
    // "abc". Without a slash, npos + 1 wraps around to 0 and the name is read from its start;
    // without a dot, the length is so large that substr stops at the end.
    const std::string id(file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1));
    const Machine* machine = file.starts_with("translations/") ? machineOf(id) : nullptr;
    if (!machine) return {.status = 404};
    return page(Value::map({{id + ".title", machine->name}, {id + ".desc", ""}}));
}

// The English version of a file with texts, for languages that lack it.
std::string inEnglish(const std::string& name) {
    // "translations/DE/abc.json" becomes "translations/EN/abc.json". A name without a language
    // folder comes back unchanged, and staticFile then merely looks for the same file twice.
    constexpr std::string_view TEXTS = "translations/";
    std::size_t end = name.find('/', TEXTS.size());
    return name.starts_with(TEXTS) && end != name.npos ? std::string(TEXTS) + "EN" + name.substr(end) : name;
}

}  // namespace

Answer staticFile(const Operator& self, const std::string& name) {
    for (const std::string& candidate : {name, inEnglish(name)})
        if (const auto file = rt::file::find(self.options.files, candidate)) return {.file = file};
    // Only names under "translations/" can still get an answer here; others end in a 404.
    return machineTexts(name);
}

void addContent(Operator& self) {
    self.onPage("/status/", [](const Operator& self, const Request&) { return page(self.status); });
    self.onPage("/content/tier/v1/", tiers);
    self.onPage("/metadata/v3/", [](const Operator& self, const Request&) {
        return page(lobbyMetadata(self.host, self.options.files, self.options.isDebug,
                                  self.options.welcomesPlayers, self.options.doublesBonus));
    });
    self.onPage("/content/offers/v6/", offers);
    self.onPage("/content/v5/", [](const Operator& self, const Request&) {
        return page(messagesOfTheDay(self.host, self.options.files, self.today()));
    });
    self.onPage("/static/", [](const Operator& self, const Request& request) {
        constexpr std::string_view FOLDER = "/static/";
        // The query is cut off: "/static/icons/a.png?v=2" gives "icons/a.png". Without a question
        // mark, npos less the folder's length still exceeds the rest, so all of it is taken.
        std::string name = request.address.substr(FOLDER.size(), request.address.find('?') - FOLDER.size());
        // Cuts at the first dot, not the last: "icons/a.12.png" is looked up as "icons/a.png".
        if (name.starts_with("icons/") || name.starts_with("motd/"))
            name = name.substr(0, name.find('.')) + ".png";  // without its release
        return staticFile(self, name);
    });
    self.onPage("/app", [](const Operator& self, const Request&) { return staticFile(self, "app.html"); });
}

}  // namespace kelo::server
