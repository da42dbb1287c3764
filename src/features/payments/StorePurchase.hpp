#pragma once
#include "common/utils/Timeout.hpp"
#include "features/payments/PurchaseResponse.hpp"
#include "services/native/BillingExtProxy.hpp"

namespace kelo {

struct NonFatalErrorVO;

// One purchase, from the tap on an item to the result. Until then no other listener gets the store's events.
class StorePurchase final : public rt::Object {
public:
    StorePurchase(Ref<BillingInterface> store, StoreNews news, Ref<IPurchasableItem> item,
                  std::string gameControl)
        : item(std::move(item)),
          _store(std::move(store)),
          _news(std::move(news)),
          _gameControl(std::move(gameControl)) {}
    void begin(const BuyItemDetails& details);

    const Ref<IPurchasableItem> item;
    // The payment is being checked. A store that says nothing for a minute has forgotten it.
    bool isPaid() const { return !_status.empty() || rt::loop().runMs() - _paid < 60_s; }
    // The player has been back from the store's dialog for a while, but the store says nothing.
    bool isLeftOpen() const { return rt::loop().runMs() - _returned > PATIENCE; }

    rt::Signal<> sigPaid;
    rt::Signal<Ref<IPurchaseResponse>> sigComplete;  // dispatched once

private:
    static constexpr rt::Ms PATIENCE = 15_s;  // for a store that says no more

    void hear(NxBillingEvent& event);
    void answered(const Ref<IPurchaseResponse>& response);
    void pollLater();
    void poll();
    void polled(const Ref<IPurchaseResponse>& response);
    void finish(const Ref<IPurchaseResponse>& response);

    const Ref<BillingInterface> _store;
    StoreNews _news;
    const std::string _gameControl;  // address of the server that knows about pending purchases
    std::string _status;             // address of this purchase's status; empty unless it is pending
    int _polls = 0, _gaps = 0;
    Ref<Timeout> _pause;  // before the next poll
    rt::Ms _paid = rt::Ms::min(), _returned = rt::Ms::max();
};

// Lets the player buy one thing at a time.
class PurchaseProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PurchaseProxy";

    void onRegister() override;

    void buy(const Ref<IPurchasableItem>& item);  // ignored while there is another purchase to wait for
    // A purchase may stay open for days, such as one that is paid in cash. So whatever the player does some time after the
    // return from the store's dialog comes first: another purchase, a look at the offers, or leaving the app.
    void makeWay();
    // Stops waiting for the store, unless it is checking the payment. If it finishes the purchase later, it arrives as a
    // delayed purchase.
    void leaveToStore();
    void endedInStore(const Ref<IPurchaseResponse>& response);  // tracks the end of a purchase that was left
    void playerChanged();

    Ref<NonFatalErrorVO> errorForLater;  // a payment error that came while the app was in the background

private:
    void complete(const Ref<IPurchaseResponse>& response);
    void track(const char* action, const std::string& label, double value = 0);
    void trackEnd(const IPurchaseResponse& response);

    Ref<StorePurchase> _open;
    int _left = 0;  // the number of purchases that were left to the store and haven't ended there
};

// Receives purchases that the store finishes while no StorePurchase is open.
class DelayedPurchases final : public IDelayedPurchaseResponseService {
public:
    DelayedPurchases(Ref<BillingInterface> store, StoreNews news)
        : _store(std::move(store)), _news(std::move(news)) {}
    void init() override;

    rt::Signal<Ref<IPurchaseResponse>> sigEnded;  // also for purchases that have failed

private:
    void hear(NxBillingEvent& event);

    const Ref<BillingInterface> _store;
    StoreNews _news;
};

// Prepares payments for the player who has just signed in.
class ConfigurePaymentServicesCommand : public rt::Simple<> {
    void run() override;
};
class ResetPurchasesCommand : public rt::Simple<> {
    void run() override { core().proxy<PurchaseProxy>().playerChanged(); }
};
class ShowStoredPaymentErrorCommand : public rt::Simple<> {
    void run() override;
};

void bindPurchases(rt::Core& core);

}  // namespace kelo
