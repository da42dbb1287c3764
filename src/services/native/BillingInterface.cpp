#include "services/native/BillingInterface.hpp"

namespace kelo {

namespace {

using Event = NxBillingEvent;

constexpr std::string_view FAMILY = "com.hollin.android.billing.common.ext.";

// Two levels have unexpected names: CODE_QUERY_ITEM_STORE_ERROR_UNAVAILABLE_ITEM is no code, and
// LEVEL_QUERY_ITEM_STORE_ERROR_REVOKED_ITEM belongs to a purchase.
constexpr StatusRow<Event> EVENTS[] = {
    {"LEVEL_SETUP", Event::TYPE_SETUP},
    {"LEVEL_QUERY_ITEM_HOLLIN_PROVIDER", Event::TYPE_QUERY_ITEM_HOLLIN_PROVIDER},
    {"LEVEL_QUERY_ITEM_HOLLIN_PROVIDER_SUCCESS", Event::TYPE_QUERY_ITEM_HOLLIN_PROVIDER,
     Event::SUBTYPE_QUERY_ITEM_HOLLIN_PROVIDER_SUCCESS},
    {"LEVEL_ERROR", Event::TYPE_ERROR, Event::SUBTYPE_ERROR},
    {"LEVEL_QUERY_ITEM_STORE", Event::TYPE_QUERY_ITEM_STORE},
    {"LEVEL_QUERY_ITEM_STORE_SUCCESS", Event::TYPE_QUERY_ITEM_STORE, Event::SUBTYPE_QUERY_ITEM_STORE_SUCCESS},
    {"CODE_QUERY_ITEM_STORE_ERROR_UNAVAILABLE_ITEM", Event::TYPE_QUERY_ITEM_STORE,
     Event::SUBTYPE_QUERY_ITEM_STORE_ERROR_UNAVAILABLE_ITEM},
    {"LEVEL_CONSUME_ITEM", Event::TYPE_CONSUME_ITEM},
    {"LEVEL_BUY_ITEM", Event::TYPE_BUY_ITEM, Event::SUBTYPE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING,
     "CODE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING"},
    {"LEVEL_BUY_ITEM", Event::TYPE_BUY_ITEM, Event::SUBTYPE_BUY_ITEM_CONSUMED_SUCCESS,
     "CODE_BUY_ITEM_CONSUMED_SUCCESS"},
    {"LEVEL_BUY_ITEM", Event::TYPE_BUY_ITEM, Event::SUBTYPE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS,
     "CODE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS"},
    {"LEVEL_BUY_ITEM", Event::TYPE_BUY_ITEM},
    {"LEVEL_BUY_ITEM_EXTRA_INFO", Event::TYPE_BUY_ITEM, Event::SUBTYPE_BUY_ITEM_EXTRA_INFO},
    {"LEVEL_QUERY_ITEM_STORE_ERROR_REVOKED_ITEM", Event::TYPE_BUY_ITEM,
     Event::SUBTYPE_BUY_ITEM_ERROR_REVOKED_ITEM},
};

}  // namespace

Ref<rt::Event> BillingInterface::eventOf(const rt::StatusEvent& status) const {
    return translated(EVENTS, FAMILY, status);
}

void BillingInterface::setup(bool gameControl, const String& appId, const std::vector<std::string>& products,
                             const std::string& profileId, const std::string& receiptAddress,
                             const String& payToUnlockReceiptAddress) {
    call("bi.setup", {gameControl, appId, Value::list({products.begin(), products.end()}), profileId,
                      receiptAddress, payToUnlockReceiptAddress});
}

void BillingInterface::queryStore(const std::vector<std::string>& skus) {
    call("bi.query.store", {Value::list({skus.begin(), skus.end()})});
}

void BillingInterface::buyItem(const BuyItemDetails& details) {
    if (details.playerProfile.isNone()) rt::fail(0, "Player profile object is required");
    call("bi.buy.item", {Value::map({{"productId", details.productId},
                                     {"signedItem", details.signedItem},
                                     {"productType", details.productType},
                                     {"productPayload", details.productPayload},
                                     {"playerProfile", details.playerProfile},
                                     {"debug", details.debug}})});
}

}  // namespace kelo
