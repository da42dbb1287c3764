#include "features/Register.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"

namespace kelo {

void registerPayments(rt::Core& core) {
    bindPurchases(core);
    bindProcessedPurchases(core);
}

}  // namespace kelo
