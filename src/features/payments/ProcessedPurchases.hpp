#pragma once
#include <set>

#include "common/contracts/Platform.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Timeout.hpp"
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

// Has the server credit what the player has paid for, and announces it. There is one search for all purchases:
//
//     idle      a receipt comes, or the profile names waiting purchases   -> asking
//     asking    no answer, or an answer without a receipt's purchase      -> pausing, then asking again
//     asking    everything is found, or six answers don't know the rest   -> idle
//
// The server reports each purchase only once. So a call without an answer is repeated until there is one: the server
// recognises it by player and id. A logout hands it on to the next search, because the same player may return.
class PurchaseSearch : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PurchaseSearch";
    explicit PurchaseSearch(const PurchaseSearch* former) : _call(former ? former->_call : nullptr) {}

    // The store has taken the money, but the server may learn of it later than the app. `isAwaited`: the player has just
    // paid, can't buy anything else until the purchase is found, and reads an error if it never is. A purchase that the
    // store has finished later may as well come with the next login.
    void find(const Ref<IPurchaseResponse>& receipt, bool isAwaited);
    Ref<ServiceDelegate> ask();  // at once; returns the call
    bool lacksAnswer() const { return bool(_call); }

private:
    void answered(ServiceDelegate& call);
    void credit(const ProcessPurchasesResponse& answer, rt::Moment requested);
    bool isFound(const IPurchaseResponse& receipt) const;
    void announce();
    void giveUp();

    List<IPurchaseResponse> _receipts;  // whose purchases are still to be found
    rt::Moment _latest = 0;             // when the last of them came
    Ref<IPurchaseResponse> _awaited;    // one of them, or null
    Ref<PurchaseCompleteModel> _found = rt::make<PurchaseCompleteModel>();  // not yet announced
    std::set<std::string> _credited;  // order ids: a purchase may be found before its receipt comes

    Ref<ServiceDelegate> _call;  // under way, or without an answer
    int _damaged = 0;            // answers to this call
    std::size_t _answers = 0;    // to all calls since the last receipt came
    Ref<Timeout> _pause;         // after an answer
    const Ref<GrowingPause> _gap = rt::make<GrowingPause>(this, &PurchaseSearch::ask, 2_s, 64_s);
};

// Asks for purchases if the profile says that some are waiting, or if an answer that may tell of some is missing.
class MobileProcessPurchasesDelayedCommand : public PlayerStep {
    void begin() override;
};

void bindProcessedPurchases(rt::Core& core);

}  // namespace kelo
