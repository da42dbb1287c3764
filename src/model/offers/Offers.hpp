#pragma once
#include <functional>

#include "model/player/VipProfile.hpp"
#include "services/platform/PlatformRecords.hpp"

// What can be bought, as the content services offer it to this player. Quantities are whole coins. The store's own
// prices, in hundredths of the currency's unit, are added before anybody sees the offers.

namespace kelo {

struct VipInfo {
    Ref<VipProfile> profileNow = VipProfile::EMPTY, profileAfter = VipProfile::EMPTY;  // the purchase
    bool changesTier() const { return profileNow->tierID != profileAfter->tierID; }
    bool raisesTier() const { return profileNow->tierID < profileAfter->tierID; }
};

// No interface, in spite of its name.
class IPurchasableItem final : public rt::Object {
public:
    String sku, itemName;
    String type;             // of its offer
    int quantity = 0;        // the bonus included
    int bonus = 0;           // of these
    Real tierTotalQuantity;  // with what the player's tier adds
    Real vipTierPointsAwardForPurchase;
    std::optional<VipInfo> vipInfo;  // none: it isn't from an offer
    bool willTriggerPlus = false;    // starts plus mode or makes it longer
    bool mostPopular = false;

    String signedItem;     // the server's word for it, which goes to the store
    String metadataToken;  // of the machine that it shall unlock

    String previousSku;                      // whose price it had before
    Real nominalValue, defaultNominalValue;  // now and before
    String nominalValueAsString, defaultNominalValueAsString;
    String currencyFormat, currencySymbol;  // its code; its sign
};

class PurchaseOffer final : public rt::Object {
public:
    // The default one is counted as they come; -1: there is none.
    PurchaseOffer(std::string type, List<IPurchasableItem> options, int defaultIndex = -1);

    const std::string type;
    String title;

    const List<IPurchasableItem>& options() const { return _options; }  // the smallest first
    Ref<IPurchasableItem> getBestOffer() const;  // by its price for a coin; none without options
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
    std::optional<rt::Ms> refreshInterval;  // as game control wants it
    std::vector<rt::Value> messages;        // documents of messages of the day, which go with the offers

    Ref<PurchaseOffer> getPurchaseOfferOfType(std::string_view type) const;  // in any case of letters
};

// Throws when the document can't be used.
Ref<PaymentsData> readOffers(std::string_view document, bool isGameControl, const Currency& currency);

}  // namespace kelo
