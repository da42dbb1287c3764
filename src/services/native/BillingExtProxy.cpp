#include "services/native/BillingExtProxy.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

void BillingExtProxy::setDelayedPurchaseResponseHandler(Ref<IDelayedPurchaseResponseService> service) {
    logger<BillingExtProxy>().warning("BillingExtProxy:: Setting IDelayedPurchaseResponseService");
    endDelayedPurchases();  // those of the previous player
    _delayedPurchases = std::move(service);
    _delayedPurchases->sigDelayedPurchaseComplete.add(this, &BillingExtProxy::handleDelayedPurchaseResponse);
}

void BillingExtProxy::endDelayedPurchases() {
    if (!_delayedPurchases) return;
    _delayedPurchases->sigDelayedPurchaseComplete.removeAll();
    _delayedPurchases->close();
}

void BillingExtProxy::handleDelayedPurchaseResponse(const Ref<IPurchaseResponse>& response) {
    logger<BillingExtProxy>().warning("BillingExtProxy:: handleDelayedPurchaseResponse");
    send(NotesBillingExt::DELAYED_PURCHASE_RESPONSE, response);
}

}  // namespace kelo
