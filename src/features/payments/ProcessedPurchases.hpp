#pragma once
#include "common/contracts/Platform.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/PurchaseResponse.hpp"
#include "model/player/Balance.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"

// What the server has credited, and what the app does about it. A payment counts once the server has processed it;
// which purchase that was, the store's order id tells.

namespace kelo {

class PurchaseCompleteModel final : public rt::Object {
public:
    List<PurchaseVO> purchases;
    Ref<IPurchaseResponse> purchaseReceipt;  // none: they were found later
    Ref<WithheldCoins> coins;                // until the player has seen them
};

struct SlotPurchaseCompleteVO {
    std::string slotId, tierName;  // the tier before the purchase
    double vipPoints = 0;
};

// The store has gone: why it was opened, and what was bought meanwhile, if anything.
class PaymentsClosedModel final : public rt::Object {
public:
    PaymentsClosedModel(PaymentsOpener opener, Ref<IPurchaseResponse> purchaseResponse)
        : opener(opener), purchaseResponse(std::move(purchaseResponse)) {}
    const PaymentsOpener opener;
    const Ref<IPurchaseResponse> purchaseResponse;
};

// Of a machine's purchase; none: it brings coins.
std::optional<std::string> boughtSlotId(const PurchaseVO& purchase);

// Asks once for what the profile says is waiting.
class MobileProcessPurchasesDelayedCommand : public PlayerStep {
    void begin() override;
    void answered(ServiceDelegate& call);
};

void bindProcessedPurchases(rt::Core& core);

}  // namespace kelo
