#include "model/offers/Offers.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/ContentLoad.hpp"

namespace kelo {

// ---- What is offered

PurchaseOffer::PurchaseOffer(std::string type, List<IPurchasableItem> options, int defaultIndex)
    : type(std::move(type)), _options(std::move(options)) {
    // The operator may have removed this item. Then no other one is marked.
    if (defaultIndex >= 0 && std::size_t(defaultIndex) < _options.size())
        _options[std::size_t(defaultIndex)]->mostPopular = true;
    std::stable_sort(_options.begin(), _options.end(),
                     [](auto& one, auto& other) { return one->quantity < other->quantity; });
}

Ref<IPurchasableItem> PurchaseOffer::getBestOffer() const {
    Ref<IPurchasableItem> best;
    auto perCoin = [](const IPurchasableItem& item) { return item.nominalValue / item.quantity; };
    for (const auto& item : _options)
        if (!best || perCoin(*item) < perCoin(*best) ||
            (perCoin(*item) == perCoin(*best) && item->nominalValue > best->nominalValue))
            best = item;
    return best;
}

void PurchaseOffer::keepOptions(const std::function<bool(IPurchasableItem&)>& isKept) {
    std::erase_if(_options, [&](const Ref<IPurchasableItem>& item) { return !isKept(*item); });
}

Ref<PurchaseOffer> PaymentsData::getPurchaseOfferOfType(std::string_view type) const {
    for (const Ref<PurchaseOffer>& offer : purchaseOffers)
        if (StringTools::stringsAreEqual(offer->type, type, false)) return offer;
    return {};
}

// ---- The documents

namespace {

class OffersReader {
public:
    OffersReader(bool isGameControl, const Currency& currency)
        : _isGameControl(isGameControl), _currency(currency) {}

    Ref<PaymentsData> read(std::string_view document) const {
        const auto& log = logger<PaymentsData>();
        Value content = rt::json::parse(document);
        if (!_isGameControl) content = content["ResponseData"];
        if (!content.isMap()) rt::fail(0, "there are no data in the answer");
        auto data = rt::make<PaymentsData>();
        const Value offers = get(content, "OffersByType");
        if (!offers.truthy()) log.error("No offers property on payment data.");
        for (const auto& [type, entry] : offers.members()) {
            if (type.empty())
                log.warning("Missing `type` attribute for offer: ");
            else
                data->purchaseOffers.push_back(offer(type, entry));
            if (const Value message = get(entry, "Message"); message.isMap())
                data->messages.push_back(message);
        }
        if (_isGameControl) {
            const Value interval = get(content, "RefreshInterval");
            data->refreshInterval = interval.isAbsent() ? 300'000_s : interval.toReal() * 1_s;
        }
        return data;
    }

private:
    Value get(const Value& entry, std::string_view name) const {
        return entry[spelled(name, _isGameControl)];
    }
    static double amount(const Value& value) {  // a whole number; 0 if there is none
        const Real number = value.toReal();
        return number ? std::trunc(number) : 0;
    }

    Ref<PurchaseOffer> offer(const std::string& type, const Value& entry) const {
        List<IPurchasableItem> items;
        for (const Value& item : get(entry, "Items").items())
            if (_isGameControl || get(item, "SignedItem").truthy()) items.push_back(this->item(type, item));
        const int defaultIndex = _isGameControl ? -1 : get(entry, "DefaultIndex").toInt();
        auto offer = rt::make<PurchaseOffer>(type, std::move(items), defaultIndex);
        offer->title = get(entry, "Title").toText();
        return offer;
    }

    Ref<IPurchasableItem> item(const std::string& type, const Value& entry) const {
        auto item = rt::make<IPurchasableItem>();
        item->type = type;
        item->sku = get(entry, "Sku").toText();
        item->itemName = get(entry, "ItemName").toText();
        item->quantity = amount(get(entry, "Quantity"));
        item->bonus = amount(get(entry, "Bonus"));
        item->tierTotalQuantity = get(entry, "TierTotalQuantity").toReal();
        item->vipTierPointsAwardForPurchase = get(entry, "VipTierPointsAwardForPurchase").toReal();
        item->willTriggerPlus = get(entry, _isGameControl ? "VipPlusEligible" : "VipEligible").truthy();
        item->mostPopular = _isGameControl && get(entry, "MostPopular").truthy();
        item->signedItem = get(entry, "SignedItem").toText();
        item->previousSku = get(entry, "PreviousSku").toText();
        item->currencyFormat = _currency.code;
        item->currencySymbol = _currency.symbol;
        const Value standing = get(entry, "VipInfo");
        item->vipInfo = {profile(get(standing, "Now")), profile(get(standing, "After"))};
        return item;
    }

    Ref<VipProfile> profile(const Value& standing) const {
        const Value entry = get(standing, "VipProfile");
        if (entry.isNone()) return VipProfile::EMPTY;
        return rt::make<VipProfile>(get(entry, "TierID").toInt(), get(entry, "TierName").toText(),
                                    get(entry, "TierPoints").toUint());
    }

    const bool _isGameControl;
    const Currency& _currency;
};

}  // namespace

Ref<PaymentsData> readOffers(std::string_view document, bool isGameControl, const Currency& currency) {
    return OffersReader(isGameControl, currency).read(document);
}

}  // namespace kelo
