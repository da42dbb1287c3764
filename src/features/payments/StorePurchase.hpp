#pragma once
#include <set>

#include "features/payments/PurchaseResponse.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/native/BillingExtProxy.hpp"

namespace kelo {

struct NonFatalErrorVO;

// From the tap on an item to its one result. Until then nobody else hears the store.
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
    bool isPaid() const { return _isPaid; }  // so the store says; the receipt is being checked

    rt::Signal<> sigPaid;
    rt::Signal<Ref<IPurchaseResponse>> sigComplete;  // once

private:
    void hear(NxBillingEvent& event);
    void answered(const Ref<IPurchaseResponse>& response);
    void pollLater();
    void poll();
    void polled(const Ref<IPurchaseResponse>& response);
    void finish(const Ref<IPurchaseResponse>& response);

    const Ref<BillingInterface> _store;
    StoreNews _news;
    const std::string _gameControl;  // where pending ones are followed
    std::string _status;             // of this one, once it is pending
    int _polls = 0;
    bool _isPaid = false;
};

// Lets the player buy one thing at a time.
class PurchaseProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PurchaseProxy";

    void buy(const Ref<IPurchasableItem>& item);  // ignored while a purchase is open
    // Nobody waits for the store any more. What it finishes later is found as a delayed purchase.
    void leaveToStore();
    void playerChanged();

    // A payment can become known on two roads: the second one finds it here. Orders without an id are never known.
    void announced(const String& orderId) {
        if (!orderId.empty()) _announced.insert(orderId);
    }
    bool isAnnounced(const String& orderId) const { return _announced.contains(orderId); }

    Ref<NonFatalErrorVO> errorForLater;  // it came while the app was in the background

private:
    void complete(const Ref<IPurchaseResponse>& response);
    void track(const char* action, const std::string& label, double value = 0);

    Ref<StorePurchase> _open;
    std::set<std::string, std::less<>> _announced;
};

// Hears of what the store finishes while no purchase is open.
class DelayedPurchases final : public IDelayedPurchaseResponseService {
public:
    DelayedPurchases(Ref<BillingInterface> store, StoreNews news)
        : _store(std::move(store)), _news(std::move(news)) {}
    void init() override;

private:
    void hear(NxBillingEvent& event);

    const Ref<BillingInterface> _store;
    StoreNews _news;
};

// For the player who has just signed in.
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
