#pragma once
#include "runtime/native/NativeContext.hpp"

namespace rt {

// The device's store. The local server knows its prices and checks its receipts.
class StoreStandIn final : public NativeHalf {
public:
    explicit StoreStandIn(std::string server);  // "http://localhost:8090"
    bool offers(std::string_view type) const override;

    enum class Purchases { succeed, wait, areCancelled, fail };
    Purchases purchases = Purchases::succeed;
    void finishWaiting();  // as the store does it later, when no purchase is under way

private:
    void sendPrices();
    void buy(const Value& details);
    void checkReceipt(const Value& details, std::string_view consumed);

    const std::string _server;
    std::string _receipts, _slotReceipts;  // where they are checked
    std::vector<Value> _waiting;
};

}  // namespace rt
