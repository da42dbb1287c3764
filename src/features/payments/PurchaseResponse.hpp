#pragma once
#include "common/contracts/Device.hpp"
#include "common/contracts/Q9Error.hpp"
#include "model/offers/Offers.hpp"
#include "services/native/BillingInterface.hpp"

// What the device's store says of a purchase. Each store says it in its own way; from here on all are alike.

namespace kelo {

enum class PurchaseStatus { COMPLETE, FAILED, PENDING };

struct PurchaseResponseError {
    enum Code : unsigned {  // others come from whoever checks the receipts
        NULL_RESPONSE = 10,
        WRONG_FORMAT = 11,
        USER_CANCEL = 12,
        SIGNATURES = 13,
        UNEXPECTED = 14,
        NOT_ALLOWED = 15,
        ALREADY_OWNED = 16,
    };
};

// No interface, in spite of its name.
class IPurchaseResponse final : public rt::Object {
public:
    PurchaseStatus purchaseStatus = PurchaseStatus::FAILED;
    bool purchaseCancelledByUser = false;
    String orderId;     // the store's; Apple names none
    String pollingUrl;  // where a pending one can be followed
    Ref<IPurchasableItem> item;
    Ref<Q9Error> error;
};

// Never throw: what can't be read has failed.
Ref<IPurchaseResponse> readBillingResult(const std::string& answer);
Ref<IPurchaseResponse> readControlStatus(const std::string& answer);

// Follows a store's news of one purchase to its end.
class StoreNews {
public:
    StoreNews(Q9PaymentPlatform store, bool isGameControl) : _store(store), _isGameControl(isGameControl) {}

    Ref<IPurchaseResponse> follow(const NxBillingEvent& event);  // none while it goes on

    // Google's store delivers the receipt before it closes the purchase. That is paid for by then, whatever follows.
    bool hasReceipt() const { return !_receipt.isNone(); }
    Ref<IPurchaseResponse> takeReceipt();

private:
    Ref<IPurchaseResponse> read(const std::string& answer, bool isAccepted) const;

    Q9PaymentPlatform _store;
    bool _isGameControl;
    String _receipt;
};

}  // namespace kelo
