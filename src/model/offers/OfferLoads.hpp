#pragma once
#include "model/offers/Offers.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/native/BillingInterface.hpp"

namespace kelo {

struct NotesPaymentsData {
    static constexpr rt::Note<> PAYMENTS_DATA_LOADED{"NotesPaymentsData::PAYMENTS_DATA_LOADED"};
};

// The offers, kept for good once there are any, and the timer that has them loaded again.
class PaymentsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PaymentsProxy";

    void setPaymentsData(Ref<PaymentsData> data);
    const Ref<PaymentsData>& paymentsData() const { return _data; }  // none until the first have come
    Ref<PurchaseOffer> getPurchaseOfferOfType(std::string_view type) const;
    Ref<PurchaseOffer> coinOffer() const;   // which the brand's store sells
    Ref<IPurchasableItem> slotKey() const;  // unlocks a machine before its level; none: it can't be bought

    void startRefresh();
    void stopRefresh() { _refresh.reset(); }  // while nobody looks

private:
    void refreshEvery(rt::Ms interval);

    Ref<PaymentsData> _data;
    std::optional<rt::Timer> _refresh;
};

// Gives offers the prices of the device's store, and takes out what the store doesn't sell. Its answers don't say which
// question they belong to: while several are out, the last one counts for all who wait.
class StorePrices final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "StorePrices";

    void ask(Ref<PaymentsData> offers);

    rt::Signal<Ref<PaymentsData>> sigComplete;
    rt::Signal<std::string> sigError;

private:
    void answered(NxBillingEvent& event);
    void fail(const std::string& why);

    Ref<PaymentsData> _offers;
    int _questions = 0;  // without an answer
    rt::Id _patience = 0;
};

// A failure keeps the offers there are. It completes in any case.
class MobileLoadPaymentsDataCommand : public PlayerStep {
    void begin() override;
    void askForPrices(const Ref<PaymentsData>& offers);
    void priced(const Ref<PaymentsData>& offers);
    void failed(const std::string& reason);
    void finish();
};

class StartPaymentsDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<PaymentsProxy>().startRefresh(); }
};
class StopPaymentsDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<PaymentsProxy>().stopRefresh(); }
};

}  // namespace kelo
