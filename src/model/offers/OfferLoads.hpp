#pragma once
#include "common/utils/LatestLoad.hpp"
#include "common/utils/Timeout.hpp"
#include "model/offers/Offers.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/native/BillingInterface.hpp"

namespace kelo {

struct NotesPaymentsData {
    static constexpr rt::Note<> PAYMENTS_DATA_LOADED{"NotesPaymentsData::PAYMENTS_DATA_LOADED"};
};

// Keeps the store's offers to this player, and has them loaded again at regular intervals. They stay until newer ones
// arrive.
class PaymentsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PaymentsProxy";

    LatestLoad latest;
    void setPaymentsData(Ref<PaymentsData> data);
    const Ref<PaymentsData>& paymentsData() const { return _data; }  // null until the first load
    Ref<PurchaseOffer> getPurchaseOfferOfType(std::string_view type) const;
    Ref<PurchaseOffer> coinOffer() const;   // what the brand's store sells: coins or chips
    Ref<IPurchasableItem> slotKey() const;  // unlocks a machine before its level; null: not for sale

    void refreshEvery(rt::Ms interval);

private:
    Ref<PaymentsData> _data;
    Ref<Timeout> _refresh;
};

// Adds the prices of the device's store to the offers, removes items that the store doesn't sell, and gives the offers
// to the PaymentsProxy. The store's answers don't say which request they belong to, so if several are under way, the
// last answer counts for all.
class StorePrices final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "StorePrices";

    void ask(Ref<PaymentsData> offers);

    rt::Signal<> sigComplete;
    rt::Signal<std::string> sigError;  // also when the answer takes too long; it still counts when it comes

private:
    void answered(NxBillingEvent& event);
    void playerLeft(Q9GameEvent&) { forget(); }
    void forget();
    void fail(const std::string& why);
    void takeOver(const Ref<PaymentsData>& offers);

    Ref<PaymentsData> _offers;
    int _questions = 0;    // the number of requests whose answers are awaited
    rt::Id _patience = 0;  // the timer that gives up waiting
};

// If the load fails, the old offers stay. The command completes in any case.
class MobileLoadPaymentsDataCommand : public PlayerStep {
    void begin() override;
    void askForPrices(const Ref<PaymentsData>& offers);
    void failed(const std::string& reason);
    const rt::Moment _begun = rt::nextMoment();
};

class StartPaymentsDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<PaymentsProxy>().refreshEvery(300_s); }
};

}  // namespace kelo
