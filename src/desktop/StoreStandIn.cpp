#include "desktop/StoreStandIn.hpp"

#include <sodium/randombytes.h>

#include <algorithm>

#include "runtime/file/Encoding.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Json.hpp"

namespace rt {

namespace {

constexpr std::string_view STORES[] = {"com.android.hollin.billing.ext.context.GOOGLE_PLAY",
                                       "com.android.hollin.billing.ext.context.AMAZONE_STORE",
                                       "com.android.hollin.billing.ext.context.APPLE_STORE",
                                       "com.android.hollin.billing.ext.context.AUTO"};

// The full name of a level or code. They all start alike.
std::string word(std::string_view name) {
    return "com.hollin.android.billing.common.ext." + std::string(name);
}

std::string newOrderId() {
    Bytes random(8);
    randombytes_buf(random.data(), random.size());
    return "LOCAL-" + hex(random);
}

bool isAccepted(const std::string& answer) {
    try {
        return json::parse(answer)["Success"].truthy();
    } catch (const Error&) { return false; }
}

}  // namespace

StoreStandIn::StoreStandIn(std::string server)
    : NativeHalf("com.hollin.android.billing.common.ext"), _server(std::move(server)) {
    on("bi.setup", [this](const Value& arguments) {
        _receipts = arguments[4].text();
        _slotReceipts = arguments[5].text();
        status(word("LEVEL_SETUP"), word("CODE_SETUP_SUCCESS"));
    });
    on("bi.query.store", [this](const Value&) { sendPrices(); });
    on("bi.buy.item", [this](const Value& arguments) { buy(arguments[0]); });
    answer("bi.query.provider", {},
           {{word("LEVEL_QUERY_ITEM_HOLLIN_PROVIDER"), word("CODE_QUERY_ITEM_PROVIDER_ERROR")}});
    answer("bi.shutdown");
    answer("setDebug", true);
}

bool StoreStandIn::offers(std::string_view type) const {
    return std::find(std::begin(STORES), std::end(STORES), type) != std::end(STORES);
}

void StoreStandIn::sendPrices() {
    auto prices = http::load({.address = _server + "/local/store-items"});
    prices->sigComplete.add(this, [this](http::Load& load) {
        const std::string list(asText(load.body()));
        _prices = json::parse(list);
        status(word("LEVEL_QUERY_ITEM_STORE_SUCCESS"), list);
    });
    prices->sigFailed.add(
        this, [this] { status(word("LEVEL_QUERY_ITEM_STORE"), word("CODE_QUERY_ITEM_STORE_ERROR")); });
}

void StoreStandIn::buy(const Value& details) {
    if (!ask) return end(details, purchases);
    std::string price;
    for (const Value& item : _prices.items())
        if (item["sku"] == memberOf(details, "productId")) price = item["priceAsString"].text();
    ask(price, [this, details](bool pays) { end(details, pays ? purchases : Purchases::areCancelled); });
}

void StoreStandIn::end(const Value& details, Purchases purchase) {
    switch (purchase) {
        case Purchases::succeed: return checkReceipt(details, "CODE_BUY_ITEM_CONSUMED_SUCCESS");
        case Purchases::wait:
            _waiting.push_back(details);
            return status(word("LEVEL_BUY_ITEM"), word("CODE_BUY_ITEM_IN_PROGRESS"));
        case Purchases::areCancelled:
            return status(word("LEVEL_BUY_ITEM"), word("CODE_BUY_ITEM_ERROR_USER_CANCEL"));
        case Purchases::fail: return status(word("LEVEL_BUY_ITEM"), word("CODE_BUY_ITEM_ERROR"));
    }
}

void StoreStandIn::finishWaiting() {
    for (const Value& details : std::exchange(_waiting, {}))
        checkReceipt(details, "CODE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS");
}

void StoreStandIn::checkReceipt(const Value& details, std::string_view consumed) {
    auto member = [&](const char* name) { return memberOf(details, name); };
    Value payload = member("productPayload");  // names the slot that the purchase unlocks
    Value receipt = Value::map({{"order_id", newOrderId()},
                                {"sku", member("productId")},
                                {"signed_item", member("signedItem")},
                                {"product_type", member("productType")},
                                {"payload", payload},
                                {"player", member("playerProfile")}});
    std::string body = json::write(receipt);

    status(word("LEVEL_BUY_ITEM"), word("CODE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING"));
    auto check = http::load({.address = payload.text().empty() ? _receipts : _slotReceipts,
                             .method = http::Method::post,
                             .headers = {{"Content-Type", "application/json"}},
                             .body = Bytes(body.begin(), body.end())});
    check->sigComplete.add(this, [this, consumed](http::Load& load) {
        std::string answer(asText(load.body()));
        status(word("LEVEL_BUY_ITEM_EXTRA_INFO"), answer);
        if (isAccepted(answer)) status(word("LEVEL_BUY_ITEM"), word(consumed));
    });
    check->sigFailed.add(this, [this] { status(word("LEVEL_BUY_ITEM"), word("CODE_BUY_ITEM_ERROR")); });
}

}  // namespace rt
