#include "common/utils/Addresses.hpp"
#include "runtime/object/Log.hpp"
#include "server/Operator.hpp"

// Purchases. The store's receipt arrives first and is only stored. The purchase is credited when the player's app
// asks to process it.

namespace kelo::server {

namespace {

constexpr int UNREADABLE = 666001, WRONG_ITEM = 666002, UNKNOWN_ITEM = 666004, ALREADY_SETTLED = 666008;
constexpr double PLUS_DAYS = 7;

Answer refused(int code, const std::string& text) {
    rt::log(rt::Level::warning, "Store", "Refused a receipt: " + text);
    return page(Value::map({{"Success", false}, {"ErrorCode", code}, {"ErrorMessage", text}}));
}

bool isOfCoins(const Purchase& purchase) {
    return purchase.itemType == "coins";
}

Answer accepted(const Purchase& purchase) {
    const Value quantity = isOfCoins(purchase) ? purchase.quantity / 100 : double(purchase.quantity);
    Value item = Value::map(
        {{"quantity", quantity}, {"item_type", isOfCoins(purchase) ? "Chips" : "Purchaseableslot"}});
    return page(Value::map({{"Success", true},
                            {"OrderId", purchase.orderId},
                            {"ResponseData", Value::map({{"quantity", quantity}})},
                            {"Quantity", quantity},
                            {"Items", Value::list({item})}}));
}

struct Bought {
    const Package& package;
    std::string itemType;
    double quantity;  // hundredths of a coin, or one machine
};

Bought coinsIn(const Operator& self, const Player& player, const Value& receipt) {
    const std::string& sku = receipt["sku"].text();
    const std::initializer_list<std::span<const Package>> all{PACKAGES, WITHDRAWN_PACKAGES};
    for (const auto packages : all)
        for (const Package& package : packages)
            if (package.sku == sku)
                return {package, "coins", 100 * std::floor(package.coins * multiplierOf(self, player))};
    throw Refusal{UNKNOWN_ITEM, "There is no such item."};
}

// The payload names the machine by its signature. It may have been for sale only until the player paid.
Bought machineIn(const Operator&, const Player&, const Value& receipt) {
    if (receipt["sku"].text() != SLOT_KEY.sku) throw Refusal{UNKNOWN_ITEM, "There is no such item."};
    const std::string signature = parsed(rt::asBytes(receipt["payload"].text()))["Signature"].text();
    for (const Machine& machine : MACHINES)
        if (signatureOf(machine) == signature) return {SLOT_KEY, "gameskin|" + std::string(machine.id), 1};
    throw Refusal{WRONG_ITEM, "No machine has this signature."};
}

// The store may finish a purchase after a guest has saved the progress. The buyer's profile id then belongs to the
// device's next guest.
Ref<Player> buyerIn(const Operator& self, const Value& receipt) {
    const std::string& id = receipt["player"]["ThirdPartyId"].text();
    Ref<Player> player = self.state.players.first("number = substr(?, 4)", {id});  // the row's number
    return player && player->profile->ThirdPartyId == id ? player : nullptr;
}

template <Bought (*ITEM)(const Operator&, const Player&, const Value&)>
Answer receipt(Operator& self, const Request& request) {
    const Value document = parsed(request.body);
    if (document.isAbsent()) return refused(UNREADABLE, "The receipt is not readable.");
    Ref<Player> player = buyerIn(self, document);
    const std::string& orderId = document["order_id"].text();
    if (!player || orderId.empty()) return refused(UNREADABLE, "The player or the order is unknown.");
    const String& owner = player->profile->ThirdPartyId;
    if (Ref<Purchase> known = self.state.purchases.find(orderId))
        return known->owner == owner ? accepted(*known)
                                     : refused(ALREADY_SETTLED, "Somebody else has this order.");
    try {
        const auto [package, itemType, quantity] = ITEM(self, *player, document);
        if (document["signed_item"].text() != "item:" + std::string(package.sku))
            throw Refusal{WRONG_ITEM, "The item's signature is wrong."};
        auto purchase = rt::make<Purchase>();
        purchase->orderId = orderId;
        purchase->owner = owner;
        purchase->sku = package.sku;
        purchase->itemType = itemType;
        purchase->quantity = quantity;
        purchase->price = package.price;
        purchase->points = package.points;
        purchase->withPlus = package.withPlus;
        purchase->date = self.now();
        self.state.purchases.add(purchase);
        player->profile->HasPurchases = true;
        return accepted(*purchase);
    } catch (const Refusal& refusal) { return refused(refusal.code, refusal.text); }
}

void credit(const Operator& self, Player& player, Purchase& purchase) {
    SlotsPlayerProfile& profile = *player.profile;
    purchase.isProcessed = true;
    if (isOfCoins(purchase))
        addCoins(profile, purchase.quantity);
    else
        player.unlockedSlots.push_back(keloProfileIdToPlatformId(purchase.itemType));
    player.vipPoints += purchase.points;
    if (purchase.withPlus)
        player.plusUntil =
            std::max(self.now(), player.plusUntil) + PLUS_DAYS * DateUtils::MILLISECONDS_IN_A_DAY;
    if (!profile.NumberOfDeposits) {
        profile.FirstPurchaseLevel = profile.Level;
        profile.FirstPurchaseDate = self.now();
    }
    profile.NumberOfDeposits = profile.NumberOfGameDeposits = profile.NumberOfDeposits + 1;
    profile.TotalDepositUSD = profile.TotalGameDepositUSD = profile.TotalDepositUSD + purchase.price;
    profile.LastDeposit = profile.LastGameDeposit = self.now();
}

Ref<SlotsProcessPurchasesResponse> processPurchases(Operator& self, Player& player,
                                                    const ProcessPurchasesRequest&) {
    auto result = rt::make<SlotsProcessPurchasesResponse>();
    result->Purchases = std::vector<Ref<PurchaseVO>>();
    for (const Ref<Purchase>& purchase :
         self.state.purchases.where("owner = ? ORDER BY number", {player.profile->ThirdPartyId})) {
        if (purchase->isProcessed) continue;
        credit(self, player, *purchase);
        auto entry = rt::make<PurchaseVO>();
        entry->TransactionId = purchase->orderId;
        entry->PurchaseDate = purchase->date;
        entry->ItemType = purchase->itemType;
        entry->Quantity = purchase->quantity;
        result->Purchases.push_back(entry);
    }
    player.profile->HasPurchases = false;
    result->Profile = player.profile;
    result->NewCoins = player.profile->Coins;
    result->DailySpinsRemaining = dailySpinsRemaining(self, player);
    return result;
}

Value priceOf(std::string_view sku, double price) {
    const int cents = int(std::lround(price * 100));
    const std::string text =
        "$" + std::to_string(cents / 100) + "." + std::to_string(100 + cents % 100).substr(1);
    return Value::map({{"sku", sku},
                       {"priceAmountMicros", cents * 10000},
                       {"price", price},
                       {"priceAsString", text},
                       {"priceCurrencyCode", "USD"},
                       {"currencySymbol", "$"}});
}

Answer priceList(const Operator&, const Request&) {
    Value items = Value::list({priceOf(SLOT_KEY.sku, SLOT_KEY.price)});
    for (const Package& package : PACKAGES) {
        items.add(priceOf(package.sku, package.price));
        if (package.priceBefore != package.price) items.add(priceOf(skuBefore(package), package.priceBefore));
    }
    return page(items);
}

}  // namespace

void addStore(Operator& self) {
    for (const char* store : {"/content/v2/", "/content/v3/", "/content/v1/"})
        self.onPage(store, receipt<coinsIn>);
    self.onPage("/content/ptu/v1/", receipt<machineIn>);
    self.onPage("/local/store-items", priceList);
    self.onCall({"ProcessPurchases"}, processPurchases);
}

}  // namespace kelo::server
