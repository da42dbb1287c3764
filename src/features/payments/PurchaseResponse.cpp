#include "features/payments/PurchaseResponse.hpp"

#include "runtime/value/Json.hpp"

namespace kelo {

namespace {

using Error = PurchaseResponseError;
using Codes = NativeBillingExtension;

struct Refusal {
    std::string_view code;
    unsigned error;
    const char* text;
};
constexpr Refusal REFUSALS[] = {
    {"", Error::NULL_RESPONSE, "Null supplied in payments dialog response"},
    {Codes::CODE_BUY_ITEM_ERROR_USER_CANCEL, Error::USER_CANCEL, "User has canceled the purchase"},
    {Codes::CODE_BUY_ITEM_ERROR_SIGNATURES, Error::SIGNATURES,
     "Signatures do not match, receipt not verified"},
    {Codes::CODE_BUY_ITEM_ERROR_ALREADY_OWNED, Error::ALREADY_OWNED,
     "Purchase for this item still exists on device"},
    {Codes::CODE_BUY_ITEM_ERROR_NOT_ALLOWED, Error::NOT_ALLOWED, "Payments are not allowed"},
};

Ref<IPurchaseResponse> failed(unsigned code, const std::string& text) {
    auto response = rt::make<IPurchaseResponse>();
    response->purchaseCancelledByUser = code == Error::USER_CANCEL;
    response->error = rt::make<Q9Error>(code, text);
    return response;
}

Ref<IPurchaseResponse> refusal(std::string_view answer) {
    for (const auto& [code, error, text] : REFUSALS)
        if (answer == code) return failed(error, text);
    return {};
}

Ref<IPurchaseResponse> unreadable(const char* why, const std::string& answer) {
    return failed(Error::WRONG_FORMAT,
                  std::string(why) + ". [Response: " + rt::json::write(Value(answer)) + "]");
}

template <class Read>
Ref<IPurchaseResponse> readJson(const std::string& answer, const char* complaint, Read read) {
    if (auto refused = refusal(answer)) return refused;
    Value document;
    try {
        document = rt::json::parse(answer);
    } catch (const rt::Error&) { return unreadable(complaint, answer); }
    return read(document);
}

}  // namespace

// ---- Google's and Amazon's receipts, as the operator's service has checked them

Ref<IPurchaseResponse> readBillingResult(const std::string& answer) {
    return readJson(answer, "Not a Valid JSON", [&](const Value& result) {
        const Value success = result["Success"], code = result["ErrorCode"];
        if (success.isAbsent() && (code.isAbsent() || result["ResponseData"].isAbsent()))
            return unreadable("Unexpected response format", answer);
        auto response = code.isAbsent() ? rt::make<IPurchaseResponse>()
                                        : failed(code.toUint(), result["ErrorMessage"].toText());
        if (!success.truthy()) return response;
        response->purchaseStatus = PurchaseStatus::COMPLETE;
        response->purchaseCancelledByUser = false;
        response->orderId = result["OrderId"].toText();
        return response;
    });
}

// ---- Game control

Ref<IPurchaseResponse> readControlStatus(const std::string& answer) {
    return readJson(answer, "Invalid JSON", [](const Value& result) {
        constexpr const char* KNOWN = "transaction with this Order ID already exists";
        const std::string status = result["status"].toText();
        if (status == "complete" || status == "pending") {
            auto response = rt::make<IPurchaseResponse>();
            response->purchaseStatus =
                status == "pending" ? PurchaseStatus::PENDING : PurchaseStatus::COMPLETE;
            response->orderId = result["OrderId"].toText();
            response->pollingUrl = result["poll_url"].toText();
            return response;
        }
        for (const Value& message : result["order_id"].items())
            if (message.text().find(KNOWN) != std::string::npos)
                return failed(Error::ALREADY_OWNED, message.text());
        return failed(Error::UNEXPECTED, rt::json::write(result));
    });
}

// ---- The events of a store

Ref<IPurchaseResponse> StoreNews::read(const std::string& answer, bool isAccepted) const {
    if (_store == Q9PaymentPlatform::GOOGLE_PLAY || _store == Q9PaymentPlatform::AMAZON_APP_STORE)
        return _isGameControl ? readControlStatus(answer) : readBillingResult(answer);
    if (isAccepted) {  // only Apple's store is left here
        auto response = rt::make<IPurchaseResponse>();
        response->purchaseStatus = PurchaseStatus::COMPLETE;
        return response;
    }
    auto refused = refusal(answer);
    return refused ? refused : failed(Error::UNEXPECTED, "Unexpected error has occured");
}

Ref<IPurchaseResponse> StoreNews::takeReceipt() {
    return read(std::exchange(_receipt, {}), true);
}

Ref<IPurchaseResponse> StoreNews::follow(const NxBillingEvent& event) {
    using Event = NxBillingEvent;
    const std::string answer = event.extraparam.toText();
    const bool isGoogle = _store == Q9PaymentPlatform::GOOGLE_PLAY;
    switch (event.subtype) {
        case Event::SUBTYPE_BUY_ITEM_EXTRA_INFO: {
            auto response = read(answer, true);
            if (!isGoogle || response->purchaseStatus == PurchaseStatus::FAILED) return response;
            _receipt = answer;
            return {};
        }
        case Event::SUBTYPE_BUY_ITEM_CONSUMED_SUCCESS: return isGoogle ? takeReceipt() : nullptr;
        case Event::SUBTYPE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS:  // may belong to another purchase
            return hasReceipt() ? takeReceipt() : nullptr;
        case Event::SUBTYPE_ERROR:
        case Event::SUBTYPE_ERROR_NOT_ALLOWED:
            if (hasReceipt()) return takeReceipt();
            return event.type == Event::TYPE_CONSUME_ITEM ? nullptr : read(answer, false);
        default: return {};
    }
}

}  // namespace kelo
