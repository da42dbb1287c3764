#pragma once
#include "common/contracts/Platform.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/PurchaseResponse.hpp"
#include "model/player/Balance.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"

// Purchases that the server has credited, and what the app does about them. A payment only counts once the server has
// processed it. The store's order id tells which purchase a receipt belongs to.

namespace kelo {

class PurchaseCompleteModel final : public rt::Object {
public:
    List<PurchaseVO> purchases;
    Ref<IPurchaseResponse> purchaseReceipt;  // null if the purchases were found without one
    std::vector<Ref<WithheldCoins>> coins;   // of each purchase, shown in the balance when it is collected
};

struct SlotPurchaseCompleteVO {
    std::string slotId, tierName;  // the tier before the purchase
    double vipPoints = 0;
};

// Tells that the coin store has closed: why it had been opened, and what was bought in it (null for nothing).
class PaymentsClosedModel final : public rt::Object {
public:
    PaymentsClosedModel(PaymentsOpener opener, Ref<IPurchaseResponse> purchaseResponse)
        : opener(opener), purchaseResponse(std::move(purchaseResponse)) {}
    const PaymentsOpener opener;
    const Ref<IPurchaseResponse> purchaseResponse;
};

// The id of the machine that the purchase unlocks; nullopt if it brings coins.
std::optional<std::string> boughtSlotId(const PurchaseVO& purchase);

// Asks the server to process purchases if the player's profile says that some are waiting, or if an answer that may have
// told of some got lost.
class MobileProcessPurchasesDelayedCommand : public PlayerStep {
    void begin() override;
    void answered(ServiceDelegate& call);
};

void bindProcessedPurchases(rt::Core& core);

}  // namespace kelo
