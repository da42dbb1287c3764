#pragma once
#include <functional>

#include "model/player/VipProfile.hpp"
#include "services/platform/PlatformRecords.hpp"

// What the content services offer the player for sale. Quantities are whole coins, not hundredths. Prices come from
// the device's store, in hundredths of the currency's unit; StorePrices adds them before the offers are shown.

namespace kelo {

struct VipInfo {
    // The player's tier before and after the purchase.
    Ref<VipProfile> profileNow = VipProfile::EMPTY, profileAfter = VipProfile::EMPTY;
    bool changesTier() const { return profileNow->tierID != profileAfter->tierID; }
    bool raisesTier() const { return profileNow->tierID < profileAfter->tierID; }
};

// One item that the player can buy (no interface, in spite of the name).
class IPurchasableItem final : public rt::Object {
public:
    String sku, itemName;
    String type;             // the type of its offer
    double quantity = 0;     // including the bonus
    double bonus = 0;        // how many of them are a bonus
    Real tierTotalQuantity;  // the quantity with what the player's tier adds
    Real vipTierPointsAwardForPurchase;
    VipInfo vipInfo;
    bool willTriggerPlus = false;  // starts plus mode or makes it longer
    bool mostPopular = false;

    String signedItem;     // the item as the server has signed it, for the store
    String metadataToken;  // the signature of the machine that the item unlocks

    String previousSku;                      // the product with the price before a reduction
    Real nominalValue, defaultNominalValue;  // the price now, and before the reduction
    String nominalValueAsString, defaultNominalValueAsString;
    String currencyFormat, currencySymbol;  // "USD" and "$"
};

class PurchaseOffer final : public rt::Object {
public:
    // `defaultIndex` is the position in `options` of the item to mark as the most popular; -1: none.
    PurchaseOffer(std::string type, List<IPurchasableItem> options, int defaultIndex = -1);

    const std::string type;
    String title;

    const List<IPurchasableItem>& options() const { return _options; }  // the smallest quantity first
    Ref<IPurchasableItem> getBestOffer() const;  // the lowest price per coin; null without options
    void keepOptions(const std::function<bool(IPurchasableItem&)>& isKept);

private:
    List<IPurchasableItem> _options;
};

struct SlotsPurchaseOfferTypes {
    static constexpr std::string_view COIN_PACKAGE = "Coins", CHIP_PACKAGE = "Chips",
                                      PURCHASABLE_SLOT = "Purchaseableslot",
                                      CONTROL_PURCHASABLE_SLOT = "purchasable_slot";
};

class PaymentsData final : public rt::Object {
public:
    List<PurchaseOffer> purchaseOffers;
    std::optional<rt::Ms> refreshInterval;  // only game control sends one
    std::vector<rt::Value> messages;        // the offers' messages of the day, still to be parsed

    Ref<PurchaseOffer> getPurchaseOfferOfType(std::string_view type) const;  // ignores upper and lower case
};

// Throws when the document can't be used.
Ref<PaymentsData> readOffers(std::string_view document, bool isGameControl, const Currency& currency);

}  // namespace kelo
