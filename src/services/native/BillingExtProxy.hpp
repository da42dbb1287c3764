#pragma once
#include "services/native/BillingInterface.hpp"

namespace kelo {

class IPurchaseResponse;

struct NotesBillingExt {
    static constexpr rt::Note<Ref<IPurchaseResponse>> DELAYED_PURCHASE_RESPONSE{
        "NotesBillingExt::DELAYED_PURCHASE_RESPONSE"};
};

// Hears of purchases that the store has finished while none was open. There is one for each store.
class IDelayedPurchaseResponseService : public rt::Service {
public:
    rt::Signal<Ref<IPurchaseResponse>> sigDelayedPurchaseComplete;
};

// Holds the store for everybody, and passes on what it has finished later.
class BillingExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BillingExtProxy";

    void setBillingInterface(Ref<BillingInterface> billing) { _billing = std::move(billing); }
    const Ref<BillingInterface>& billingInterface() const { return _billing; }
    void setDelayedPurchaseResponseHandler(Ref<IDelayedPurchaseResponseService> service);

protected:
    void onClose() override { endDelayedPurchases(); }

private:
    void endDelayedPurchases();
    void handleDelayedPurchaseResponse(const Ref<IPurchaseResponse>& response);

    Ref<BillingInterface> _billing;
    Ref<IDelayedPurchaseResponseService> _delayedPurchases;
};

}  // namespace kelo
