#include "features/payments/StorePurchase.hpp"

#include <limits>

#include "common/errors/ErrorMessages.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/PlayerPayload.hpp"
#include "runtime/app/App.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"
#include "services/console/Analytics.hpp"
#include "services/loads/CooldownURLLoader.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- One purchase

void StorePurchase::begin(const BuyItemDetails& details) {
    constexpr int FIRST = std::numeric_limits<int>::max();
    for (auto type :
         {NxBillingEvent::TYPE_BUY_ITEM, NxBillingEvent::TYPE_CONSUME_ITEM, NxBillingEvent::TYPE_ERROR})
        _store->events.add(type, this, &StorePurchase::hear, FIRST);
    rt::app().sigActivate.once(this, [this] { _returned = rt::loop().runMs(); });
    _store->buyItem(details);
}

void StorePurchase::hear(NxBillingEvent& event) {
    event.stop();
    if (!_status.empty()) return;  // the purchase is pending, and poll() follows it now
    if (event.subtype == NxBillingEvent::SUBTYPE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING) {
        _paid = rt::loop().runMs();
        return sigPaid.dispatch();
    }
    if (auto response = _news.follow(event)) return answered(response);
    if (_news.hasReceipt())
        rt::loop().after(this, PATIENCE, [this] {
            if (_news.hasReceipt()) answered(_news.takeReceipt());
        });
}

void StorePurchase::answered(const Ref<IPurchaseResponse>& response) {
    if (response->purchaseStatus != PurchaseStatus::PENDING || response->pollingUrl.empty())
        return finish(response);
    const std::string path = response->pollingUrl.substr(response->pollingUrl.front() == '/');
    _status = _gameControl + path;
    pollLater();
}

// The player may have left the app to pay.
void StorePurchase::pollLater() {
    _pause = Timeout::after(this, 2_s, &StorePurchase::poll);
}

void StorePurchase::poll() {
    auto load = rt::make<CooldownURLLoader>();
    load->sigComplete.once(this, [this](CooldownURLLoader& load) {
        polled(readControlStatus(std::string(rt::asText(load.data()))));
    });
    load->sigFailed.once(this, [this, load = load.get()](const LoadError& error) {
        constexpr int GAPS = 20;  // of the network; after that, the next re-sync finds the purchase
        const bool isAnswered = load->answer().status() > 0;
        isAnswered || ++_gaps > GAPS ? polled(readControlStatus(error.text)) : pollLater();
    });
    load->load({.address = _status, .variables = {{"format", "json"}}});
}

void StorePurchase::polled(const Ref<IPurchaseResponse>& response) {
    constexpr int POLLS = 10;
    if (response->purchaseStatus == PurchaseStatus::COMPLETE || ++_polls == POLLS) return finish(response);
    pollLater();
}

void StorePurchase::finish(const Ref<IPurchaseResponse>& response) {
    endAll();
    response->item = item;
    sigComplete.dispatch(response);
}

// ---- PurchaseProxy

static StoreNews newsOf(const rt::Core& core) {
    return {*core.proxy<DeviceProxy>().paymentPlatform, core.proxy<MobileSessionProxy>().useGameControl()};
}

// Names the machine that the purchase shall unlock.
static std::string payloadOf(const IPurchasableItem& item, DeviceOS os) {
    if (item.metadataToken.empty()) return {};
    const char* key = os == DeviceOS::IOS ? "metadata_token" : "Signature";
    return rt::json::write(Value::map({{key, item.metadataToken}}));
}

void PurchaseProxy::onRegister() {
    rt::app().sigDeactivate.add(this, &PurchaseProxy::makeWay);
}

void PurchaseProxy::makeWay() {
    if (_open && _open->isLeftOpen()) leaveToStore();
}

void PurchaseProxy::buy(const Ref<IPurchasableItem>& item) {
    makeWay();
    auto& status = core().proxy<ApplicationStatusProxy>();
    if (_open || status.purchaseState() != PurchaseState::NONE) return;
    status.setPurchaseState(PurchaseState::INVOKING_NATIVE_PAYMENT);
    auto& session = core().proxy<MobileSessionProxy>();
    auto purchase = rt::make<StorePurchase>(
        core().proxy<BillingExtProxy>().billingInterface(), newsOf(core()), item,
        session.useGameControl() ? session.assetUrlResolver->getGameControlAddress() : "");
    purchase->sigPaid.add(this, [this, item] { send(NotesPayment::PAYMENT_PROCESSING, item); });
    purchase->sigComplete.add(this, &PurchaseProxy::complete);
    _open = purchase;
    track("INITIATED", item->type, item->nominalValue);
    purchase->begin({.productId = item->sku,
                     .signedItem = item->signedItem,
                     .productType = item->type,
                     .productPayload = payloadOf(*item, core().proxy<DeviceProxy>().os),
                     .playerProfile = quarryPlayerPayload(core())->serialiseForRequest(),
                     .debug = session.debugToolsEnabled()});
}

void PurchaseProxy::complete(const Ref<IPurchaseResponse>& response) {
    _open = nullptr;
    trackEnd(*response);
    core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE);
    if (response->purchaseStatus == PurchaseStatus::COMPLETE)
        send(NotesPayment::PAYMENT_COMPLETE, response);
    else if (response->purchaseCancelledByUser)
        send(NotesPayment::PAYMENT_CANCELLED, response->item);
    else
        send(NotesPayment::PAYMENT_ERROR, response);
}

void PurchaseProxy::trackEnd(const IPurchaseResponse& response) {
    if (response.purchaseStatus == PurchaseStatus::COMPLETE) return track("COMPLETE", response.orderId);
    track(response.purchaseCancelledByUser ? "CANCELLED" : "ERROR",
          response.error ? response.error->toString() : "Unknown error type");
}

void PurchaseProxy::track(const char* action, const std::string& label, double value) {
    auto request = rt::make<TrackSessionEventRequest>();
    request->Event = newTrackedEvent("PURCHASE_FLOW", action, {label, rt::numberText(value)});
    send(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, request);
}

void PurchaseProxy::leaveToStore() {
    if (!_open || _open->isPaid()) return;
    _open = nullptr;
    ++_left;
    core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE);
}

void PurchaseProxy::endedInStore(const Ref<IPurchaseResponse>& response) {
    if (_left == 0) return;  // it was begun elsewhere, or its end has been tracked
    --_left;
    trackEnd(*response);
}

void PurchaseProxy::playerChanged() {
    _open = nullptr;
    _left = 0;
    errorForLater = nullptr;
    core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE);
}

// ---- Purchases that the store finishes later

void DelayedPurchases::init() {
    for (auto type : {NxBillingEvent::TYPE_BUY_ITEM, NxBillingEvent::TYPE_CONSUME_ITEM})
        _store->events.add(type, this, &DelayedPurchases::hear);
}

void DelayedPurchases::hear(NxBillingEvent& event) {
    logger<DelayedPurchases>().info("BuyItemEvent [subtype: " + std::to_string(int(event.subtype)) +
                                    ", length: " + std::to_string(event.extraparam.toText().size()) + "]");
    auto response = _news.follow(event);
    if (!response) return;
    sigEnded.dispatch(response);
    if (response->purchaseStatus != PurchaseStatus::FAILED) sigDelayedPurchaseComplete.dispatch(response);
}

void ConfigurePaymentServicesCommand::run() {
    auto& purchases = core().proxy<PurchaseProxy>();
    purchases.playerChanged();
    auto& billing = core().proxy<BillingExtProxy>();
    auto delayed = rt::make<DelayedPurchases>(billing.billingInterface(), newsOf(core()));
    delayed->sigEnded.add(&purchases, &PurchaseProxy::endedInStore);
    billing.setDelayedPurchaseResponseHandler(delayed);
}

// ---- Commands that start a purchase or report its error

namespace {

class MobileMakePaymentCommand : public rt::Simple<Ref<IPurchasableItem>> {
    void run(Ref<IPurchasableItem> item) override { core().proxy<PurchaseProxy>().buy(item); }
};

class MobilePayToUnlockGameCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        const auto& log = logger<MobilePayToUnlockGameCommand>();
        if (!SlotPlayableStatus(core()).isPurchasable(*slot))
            return log.error("SLOT IS NOT PURCHASABLE:" + slot->id());
        auto key = core().proxy<PaymentsProxy>().slotKey();
        key->metadataToken = slot->metaDataObject->signature;
        send(NotesPayment::MAKE_PAYMENT, key);
    }
};

class MobilePaymentErrorCommand : public rt::Simple<Ref<IPurchaseResponse>> {
    void run(Ref<IPurchaseResponse> response) override {
        const Ref<Q9Error>& error = response->error;
        if (error) logger<MobilePaymentErrorCommand>().warning("PaymentError: " + error->toString());
        auto message = rt::make<NonFatalErrorVO>(messageFor(error));
        message->titleLocaleKey = "_errorPaymentTitle";
        message->onActionNotificationName = NotesPayment::CLOSE_PAYMENT_OFFERS.name;
        if (!core().proxy<ApplicationStatusProxy>().isActive) {
            core().proxy<PurchaseProxy>().errorForLater = message;
            return;
        }
        send(NotesApplication::NON_FATAL_ERROR, message);
        send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    }
    std::string messageFor(const Ref<Q9Error>& error) const {
        if (error && core().proxy<MobileSessionProxy>().debugToolsEnabled()) return error->text();
        if (core().proxy<DeviceProxy>().os != DeviceOS::IOS) return "_errorPaymentMessage";
        const bool isForbidden = error && error->code() == PurchaseResponseError::NOT_ALLOWED;
        return isForbidden ? "_errorPaymentMessageIosNotAllowed" : "_errorPaymentMessageIos";
    }
};

}  // namespace

void ShowStoredPaymentErrorCommand::run() {
    auto message = std::exchange(core().proxy<PurchaseProxy>().errorForLater, nullptr);
    if (!message) return;
    send(NotesApplication::NON_FATAL_ERROR, message);
    send(NotesPayment::REFRESH_PAYMENT_OFFERS);
}

void bindPurchases(rt::Core& core) {
    core.bind<MobileMakePaymentCommand>(NotesPayment::MAKE_PAYMENT);
    core.bind<MobilePayToUnlockGameCommand>(NotesPayment::PAY_TO_UNLOCK_GAME);
    core.bind<MobilePaymentErrorCommand>(NotesPayment::PAYMENT_ERROR);
}

}  // namespace kelo
