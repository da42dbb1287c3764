#pragma once
#include "services/native/NativeExtension.hpp"

namespace kelo {

enum class BillingSubtype {
    SUBTYPE_SUCCESS,
    SUBTYPE_ERROR,
    SUBTYPE_ERROR_NOT_ALLOWED,
    SUBTYPE_PROGRESS,
    SUBTYPE_QUERY_ITEM_HOLLIN_PROVIDER_SUCCESS,
    SUBTYPE_QUERY_ITEM_STORE_SUCCESS,
    SUBTYPE_QUERY_ITEM_STORE_ERROR_UNAVAILABLE_ITEM,
    SUBTYPE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING,
    SUBTYPE_BUY_ITEM_EXTRA_INFO,
    SUBTYPE_BUY_ITEM_CONSUMED_SUCCESS,
    SUBTYPE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS,
    SUBTYPE_BUY_ITEM_ERROR_REVOKED_ITEM,
};

// A purchase that is under way is the first to receive the events about purchases, and stops them. When another
// listener receives one, the store has completed an earlier purchase late.
struct NxBillingEvent : ExtensionEvent<BillingSubtype> {
    using ExtensionEvent::ExtensionEvent;
    using enum BillingSubtype;
    static constexpr std::string_view
        TYPE_SETUP = "com.hollin.android.billing.nxlib.TYPE_SETUP",
        TYPE_QUERY_ITEM_HOLLIN_PROVIDER = "com.hollin.android.billing.nxlib.TYPE_QUERY_ITEM_HOLLIN_PROVIDER",
        TYPE_QUERY_ITEM_STORE = "com.hollin.android.billing.nxlib.TYPE_QUERY_ITEM_STORE",  // prices, as JSON
        TYPE_CONSUME_ITEM = "com.hollin.android.billing.nxlib.TYPE_CONSUME_ITEM",
        TYPE_BUY_ITEM = "com.hollin.android.billing.nxlib.TYPE_BUY_ITEM",
        TYPE_ERROR = "com.hollin.android.billing.nxlib.TYPE_ERROR";
};

// Why a purchase was not made.
struct NativeBillingExtension {
    static constexpr std::string_view
        CODE_BUY_ITEM_ERROR_USER_CANCEL =
            "com.hollin.android.billing.common.ext.CODE_BUY_ITEM_ERROR_USER_CANCEL",
        CODE_BUY_ITEM_ERROR_SIGNATURES =
            "com.hollin.android.billing.common.ext.CODE_BUY_ITEM_ERROR_SIGNATURES",
        CODE_BUY_ITEM_ERROR_ALREADY_OWNED =
            "com.hollin.android.billing.common.ext.CODE_BUY_ITEM_ERROR_ALREADY_OWNED",
        CODE_BUY_ITEM_ERROR_NOT_ALLOWED =
            "com.hollin.android.billing.common.ext.CODE_BUY_ITEM_ERROR_NOT_ALLOWED";
};

struct BuyItemDetails {
    std::string productId, signedItem, productType;
    std::string productPayload;  // for the check of the receipt
    Value playerProfile;         // for the same check; required
    bool debug = false;
};

// The device's store. It answers setup(), queryStore() and buyItem() with events.
class BillingInterface final : public NativeExtension {
public:
    static constexpr std::string_view BILLING_CONTEXT_NAME_GOOGLE_PLAY =
                                          "com.android.hollin.billing.ext.context.GOOGLE_PLAY",
                                      BILLING_CONTEXT_NAME_AMAZONE_STORE =
                                          "com.android.hollin.billing.ext.context.AMAZONE_STORE",
                                      BILLING_CONTEXT_NAME_APPLE_STORE =
                                          "com.android.hollin.billing.ext.context.APPLE_STORE",
                                      BILLING_CONTEXT_NAME_AUTO =
                                          "com.android.hollin.billing.ext.context.AUTO";

    explicit BillingInterface(std::string_view contextName)
        : NativeExtension("com.hollin.android.billing.common.ext", contextName) {}

    // `products` lists the SKU and the signed item of each product, one after the other.
    void setup(bool gameControl, const String& appId, const std::vector<std::string>& products,
               const std::string& profileId, const std::string& receiptAddress,
               const String& payToUnlockReceiptAddress = {});
    void queryStore(const std::vector<std::string>& skus);
    void buyItem(const BuyItemDetails& details);
    void shutdown() { call("bi.shutdown"); }
    bool setDebug(bool debug) { return isTrue("setDebug", {debug}); }

private:
    Ref<rt::Event> eventOf(const rt::StatusEvent& status) const override;
};

}  // namespace kelo
