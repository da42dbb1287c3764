#include "server/Operator.hpp"

// Purchases: the store's receipt comes first and waits, then the player's app asks for what it brought.

namespace kelo::server {

namespace {

constexpr int UNREADABLE = 666001, WRONG_ITEM = 666002, UNKNOWN_ITEM = 666004;
constexpr double PLUS_DAYS = 7;

Answer refused(int code, const char* text) {
    return page(Value::map({{"Success", false}, {"ErrorCode", code}, {"ErrorMessage", text}}));
}

Answer accepted(const Purchase& purchase) {
    Value quantity = purchase.quantity / 100;
    Value item = Value::map({{"quantity", quantity}, {"item_type", "Chips"}});
    return page(Value::map({{"Success", true},
                            {"OrderId", purchase.orderId},
                            {"ResponseData", Value::map({{"quantity", quantity}})},
                            {"Quantity", quantity},
                            {"Items", Value::list({item})}}));
}

Answer receipt(Operator& self, const Request& request) {
    const Value document = parsed(request.body);
    if (document.isAbsent()) return refused(UNREADABLE, "The receipt is not readable.");
    Ref<Player> player = self.find(document["player"]["UserId"].text());
    std::string orderId = document["order_id"].text(), sku = document["sku"].text();
    if (!player || orderId.empty()) return refused(UNREADABLE, "The player or the order is unknown.");
    for (const Ref<Purchase>& known : player->purchases)
        if (known->orderId == orderId) return accepted(*known);

    auto package = std::find_if(PACKAGES.begin(), PACKAGES.end(),
                                [&](const Package& known) { return known.sku == sku; });
    if (package == PACKAGES.end()) return refused(UNKNOWN_ITEM, "There is no such item.");
    if (document["signed_item"].text() != "item:" + sku)
        return refused(WRONG_ITEM, "The item's signature is wrong.");

    auto purchase = rt::make<Purchase>();
    purchase->orderId = orderId;
    purchase->sku = sku;
    purchase->itemType = "coins";
    purchase->quantity = 100 * std::floor(package->coins * multiplierOf(self, *player));
    purchase->price = package->price;
    purchase->points = package->points;
    purchase->withPlus = package->withPlus;
    purchase->date = self.now();
    player->purchases.push_back(purchase);
    player->profile->HasPurchases = true;
    return accepted(*purchase);
}

void credit(const Operator& self, Player& player, Purchase& purchase) {
    SlotsPlayerProfile& profile = *player.profile;
    purchase.isProcessed = true;
    addCoins(profile, purchase.quantity);
    player.vipPoints += purchase.points;
    if (purchase.withPlus)
        player.plusUntil = {std::max(self.now().ms, player.plusUntil.isNone() ? 0 : player.plusUntil.ms) +
                            PLUS_DAYS * DateUtils::MILLISECONDS_IN_A_DAY};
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
    for (const Ref<Purchase>& purchase : player.purchases) {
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

Answer priceList(const Operator&, const Request&) {
    Value items = Value::list();
    for (const Package& package : PACKAGES) {
        int cents = int(std::lround(package.price * 100));
        std::string text =
            "$" + std::to_string(cents / 100) + "." + std::to_string(100 + cents % 100).substr(1);
        items.add(Value::map({{"sku", package.sku},
                              {"priceAmountMicros", cents * 10000},
                              {"price", package.price},
                              {"priceAsString", text},
                              {"priceCurrencyCode", "USD"},
                              {"currencySymbol", "$"}}));
    }
    return page(items);
}

}  // namespace

void addStore(Operator& self) {
    for (const char* store : {"/content/v2/", "/content/v3/", "/content/v1/"}) self.onPage(store, receipt);
    self.onPage("/local/store-items", priceList);
    self.onCall({"ProcessPurchases"}, processPurchases);
}

}  // namespace kelo::server
