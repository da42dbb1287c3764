#pragma once
#include <functional>

#include "runtime/native/NativeContext.hpp"

namespace rt {

// Imitates the device's store. The local server has the prices and checks the receipts.
class StoreStandIn final : public NativeHalf {
public:
    explicit StoreStandIn(std::string server);  // "http://localhost:8090"
    bool offers(std::string_view type) const override;

    enum class Purchases { succeed, wait, areCancelled, fail };
    Purchases purchases = Purchases::succeed;
    void finishWaiting();  // completes waiting purchases, as a real store does later

    // Real stores ask the player before they take money. Without this, nobody is asked.
    using Answered = std::function<void(bool pays)>;
    std::function<void(const std::string& price, Answered answered)> ask;

private:
    void sendPrices();
    void buy(const Value& details);
    void end(const Value& details, Purchases purchase);
    void checkReceipt(const Value& details, std::string_view consumed);

    const std::string _server;
    std::string _receipts, _slotReceipts;  // the addresses that check receipts
    Value _prices;
    std::vector<Value> _waiting;
};

}  // namespace rt
