#pragma once
#include "services/native/BillingInterface.hpp"

namespace kelo {

class IPurchaseResponse;

struct NotesBillingExt {
    static constexpr rt::Note<Ref<IPurchaseResponse>> DELAYED_PURCHASE_RESPONSE{
        "NotesBillingExt::DELAYED_PURCHASE_RESPONSE"};
};

// Reports purchases that the store completes later, when the app is no longer waiting for them.
class IDelayedPurchaseResponseService : public rt::Service {
public:
    rt::Signal<Ref<IPurchaseResponse>> sigDelayedPurchaseComplete;
};

// Gives access to the device's store, and announces the purchases that it completes later.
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
