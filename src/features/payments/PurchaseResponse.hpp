#pragma once
#include "common/contracts/Device.hpp"
#include "common/contracts/Q9Error.hpp"
#include "model/offers/Offers.hpp"
#include "services/native/BillingInterface.hpp"

// The result of a purchase in the device's store. Each store reports it in its own format; the functions here turn
// all of them into the same record.

namespace kelo {

enum class PurchaseStatus { COMPLETE, FAILED, PENDING };

struct PurchaseResponseError {
    enum Code : unsigned {  // other codes come from the service that checks the receipts
        NULL_RESPONSE = 10,
        WRONG_FORMAT = 11,
        USER_CANCEL = 12,
        SIGNATURES = 13,
        UNEXPECTED = 14,
        NOT_ALLOWED = 15,
        ALREADY_OWNED = 16,
    };
};

// Not an interface, in spite of its name.
class IPurchaseResponse final : public rt::Object {
public:
    PurchaseStatus purchaseStatus = PurchaseStatus::FAILED;
    bool purchaseCancelledByUser = false;
    String orderId;     // given by the store; Apple's gives none
    String pollingUrl;  // where to ask for the status of a pending purchase
    Ref<IPurchasableItem> item;
    Ref<Q9Error> error;
};

// These never throw: an answer that can't be read becomes a failed response.
Ref<IPurchaseResponse> readBillingResult(const std::string& answer);
Ref<IPurchaseResponse> readControlStatus(const std::string& answer);

// Turns the events that a store sends about one purchase into the purchase's result.
class StoreNews {
public:
    StoreNews(Q9PaymentPlatform store, bool isGameControl) : _store(store), _isGameControl(isGameControl) {}

    Ref<IPurchaseResponse> follow(const NxBillingEvent& event);  // null until the purchase has ended

    // Google's store delivers the receipt before it closes the purchase. From then on the purchase is paid for,
    // whatever events follow.
    bool hasReceipt() const { return !_receipt.isNone(); }
    Ref<IPurchaseResponse> takeReceipt();

private:
    Ref<IPurchaseResponse> read(const std::string& answer, bool isAccepted) const;

    Q9PaymentPlatform _store;
    bool _isGameControl;
    String _receipt;
};

}  // namespace kelo
