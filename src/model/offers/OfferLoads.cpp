#include "model/offers/OfferLoads.hpp"

#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Text.hpp"
#include "model/app/Brand.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/offers/MOTD.hpp"
#include "model/player/PlayerPayload.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/ContentLoad.hpp"
#include "services/native/BillingExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- PaymentsProxy

void PaymentsProxy::setPaymentsData(Ref<PaymentsData> data) {
    constexpr rt::Ms SHORTEST = 30_s, LONGEST = 2'000'000_s;
    _data = std::move(data);
    if (const auto& wanted = _data->refreshInterval) {
        if (*wanted < 0_s)
            _refresh = nullptr;
        else if (*wanted >= SHORTEST)
            refreshEvery(std::chrono::floor<std::chrono::seconds>(std::min(*wanted, LONGEST)));
    }
    if (_refresh) _refresh->reset();
    send(NotesPaymentsData::PAYMENTS_DATA_LOADED);
}

Ref<PurchaseOffer> PaymentsProxy::getPurchaseOfferOfType(std::string_view type) const {
    return _data ? _data->getPurchaseOfferOfType(type) : nullptr;
}

Ref<PurchaseOffer> PaymentsProxy::coinOffer() const {
    using Types = SlotsPurchaseOfferTypes;
    auto offer =
        getPurchaseOfferOfType(currentBrand == SkinType::BRISA ? Types::CHIP_PACKAGE : Types::COIN_PACKAGE);
    if (!offer)
        logger<PaymentsProxy>().error(
            JollyreelErrors::UNABLE_RETRIEVE_PAYMENT_OFFER.raise("PurchaseOffers of Type: Coins")
                ->toString());
    return offer;
}

Ref<IPurchasableItem> PaymentsProxy::slotKey() const {
    using Types = SlotsPurchaseOfferTypes;
    auto offer = getPurchaseOfferOfType(Types::PURCHASABLE_SLOT);
    if (!offer) offer = getPurchaseOfferOfType(Types::CONTROL_PURCHASABLE_SLOT);
    return offer && !offer->options().empty() ? offer->options()[0] : nullptr;
}

void PaymentsProxy::refreshEvery(rt::Ms interval) {
    _refresh = Timeout::after(this, interval, [this] {
        _refresh->reset();
        send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    });
}

// ---- The store's prices

namespace {

double inHundredths(const Value& price) {
    const double micros = price["priceAmountMicros"].toReal();
    return std::isnan(micros) ? price["price"].toReal() * 100 : micros / 10000;
}

// Long prices would break at a space before or after the currency. The fonts lack the wide signs of Japan and Korea.
String textOf(const Value& price) {
    constexpr std::pair<const char*, const char*> PRINTED[] = {{" ", "\u00A0"}, {"￥", "¥"}, {"￦", "₩"}};
    const Value shown = price[price["priceAsString"].isAbsent() ? "price" : "priceAsString"];
    if (shown.isAbsent()) rt::fail(0, "the store names no price for " + price["sku"].printed());
    std::string text = shown.toText();
    for (auto [sign, printed] : PRINTED) text = StringTools::replace(text, sign, printed);
    return text;
}

// The prices by SKU. In the answer of Apple's store each entry is a JSON text inside the list.
std::map<std::string, Value> readPrices(const std::string& answer) {
    std::map<std::string, Value> prices;
    for (const Value& entry : rt::json::parse(answer).items()) {
        const Value price = entry.isText() ? rt::json::parse(entry.text()) : entry;
        prices[price["sku"].toText()] = price;
    }
    return prices;
}

void setPrice(IPurchasableItem& item, const std::map<std::string, Value>& prices) {
    const Value& now = prices.at(item.sku);
    auto before = prices.find(item.previousSku);
    item.nominalValue = item.defaultNominalValue = inHundredths(now);
    item.nominalValueAsString = item.defaultNominalValueAsString = textOf(now);
    if (before != prices.end() && item.previousSku != item.sku) {
        item.defaultNominalValue = inHundredths(before->second);
        item.defaultNominalValueAsString = textOf(before->second);
    }
    const String code = now["priceCurrencyCode"].toText(), symbol = now["currencySymbol"].toText();
    item.currencyFormat = code.empty() ? "USD" : code;
    if (!symbol.empty()) item.currencySymbol = symbol;
}

}  // namespace

void StorePrices::ask(Ref<PaymentsData> offers) {
    constexpr rt::Ms PATIENCE = 15_s;
    _offers = std::move(offers);
    std::vector<std::string> products, skus;
    for (const Ref<PurchaseOffer>& offer : _offers->purchaseOffers)
        for (const Ref<IPurchasableItem>& item : offer->options()) {
            products.insert(products.end(), {item->sku, item->signedItem});
            skus.push_back(item->sku);
            if (!item->previousSku.empty() && item->previousSku != item->sku)
                skus.push_back(item->previousSku);
        }

    const auto& addresses = *core().proxy<MobileSessionProxy>().assetUrlResolver;
    const auto platform = core().proxy<DeviceProxy>().paymentPlatform;
    const bool isApple = core().proxy<DeviceProxy>().os == DeviceOS::IOS;
    const std::string receipts = isApple ? addresses.receiptCheckAddressApple()
                                 : platform == Q9PaymentPlatform::AMAZON_APP_STORE
                                     ? addresses.receiptCheckAddressAmazon()
                                     : addresses.receiptCheckAddressPlay();
    const Ref<BillingInterface> store = core().proxy<BillingExtProxy>().billingInterface();
    store->events.add(NxBillingEvent::TYPE_QUERY_ITEM_STORE, this, &StorePrices::answered);
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &StorePrices::playerLeft);
    end(_patience);
    _patience = rt::loop().after(this, PATIENCE, [this] {
        _questions = 0;
        sigError.dispatch("The store does not answer");
    });
    ++_questions;
    store->setup(core().proxy<MobileSessionProxy>().useGameControl(), {}, products,
                 core().proxy<PlayerProfileProxy>().playerProfile()->CorvaneProfileId, receipts,
                 isApple ? rt::String() : rt::String(addresses.receiptCheckAddressP2U()));
    store->queryStore(skus);
}

void StorePrices::answered(NxBillingEvent& event) {
    using Event = NxBillingEvent;
    const bool isPriceList = event.subtype == Event::SUBTYPE_QUERY_ITEM_STORE_SUCCESS;
    if (!isPriceList && event.subtype != Event::SUBTYPE_ERROR &&
        event.subtype != Event::SUBTYPE_QUERY_ITEM_STORE_ERROR_UNAVAILABLE_ITEM)
        return;
    if (!_offers || (_questions > 0 && --_questions > 0)) return;
    const std::string answer = event.extraparam.toText();
    if (!isPriceList) return fail(answer);
    try {
        const auto prices = readPrices(answer);
        for (const Ref<PurchaseOffer>& offer : _offers->purchaseOffers)
            offer->keepOptions([&](IPurchasableItem& item) {
                if (!prices.contains(item.sku)) return false;
                setPrice(item, prices);
                return true;
            });
    } catch (const std::exception& error) { return fail(error.what()); }
    const Ref<PaymentsData> offers = _offers;
    forget();
    takeOver(offers);
}

void StorePrices::takeOver(const Ref<PaymentsData>& offers) {
    core().proxy<PaymentsProxy>().setPaymentsData(offers);
    const QuarryV6MOTDJsonParser parser(core().proxy<LocaleProxy>().primaryLocaleCode(),
                                        core().proxy<MobileSessionProxy>().useGameControl());
    MOTDProxy::Messages messages;
    for (const Value& document : offers->messages)
        for (const auto& message : parser.parse(rt::json::write(document)).messages)
            messages.push_back(message);
    core().proxy<MOTDProxy>().setFinancialMessages(std::move(messages));
    send(NotesPayment::REFRESHING_PAYMENT_OFFERS_COMPLETE);
    sigComplete.dispatch();
}

void StorePrices::fail(const std::string& why) {
    forget();
    sigError.dispatch(why);
}

void StorePrices::forget() {
    endAll();
    _questions = 0;
    _offers = nullptr;
}

// ---- Loading

void MobileLoadPaymentsDataCommand::begin() {
    send(NotesPayment::REFRESHING_PAYMENT_OFFERS);
    auto& session = core().proxy<MobileSessionProxy>();
    const bool isGameControl = session.useGameControl();
    const Currency currency = core().proxy<mvcplugins::PlatformProxy>().currentUser()->currency.value_or(
        UsersCurrency{Currency::getCurrency("USD")});
    auto load = rt::make<ContentLoad<Ref<PaymentsData>>>(
        ContentRequest{.address = session.assetUrlResolver->getPaymentsServiceAddress(),
                       .player = playerPayload(core())->serialiseForRequest(),
                       .namesFormat = isGameControl,
                       .accept = isGameControl ? "application/vnd.hollin+json" : "",
                       .parsingComplaint = "Failed to load Payments Data: "},
        [=](std::string_view text) { return readOffers(text, isGameControl, currency); });
    load->sigComplete.once(this, &MobileLoadPaymentsDataCommand::askForPrices);
    load->sigError.once(this, &MobileLoadPaymentsDataCommand::failed);
    load->load();
}

void MobileLoadPaymentsDataCommand::askForPrices(const Ref<PaymentsData>& offers) {
    if (!core().proxy<PaymentsProxy>().latest.isNews(_begun)) return complete();
    auto& prices = core().proxy<StorePrices>();
    prices.sigComplete.once(this, &MobileLoadPaymentsDataCommand::complete);
    prices.sigError.once(this, &MobileLoadPaymentsDataCommand::failed);
    prices.ask(offers);
}

void MobileLoadPaymentsDataCommand::failed(const std::string& reason) {
    if (!core().proxy<PaymentsProxy>().paymentsData())
        logger<MobileLoadPaymentsDataCommand>().critical(
            "Failed to load PaymentsData from publishing tool: [" + reason + "].");
    send(NotesPayment::REFRESHING_PAYMENT_OFFERS_COMPLETE);
    complete();
}

}  // namespace kelo
