#include "features/payments/Register.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/OfferLoads.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"

namespace kelo {

void registerPayments(rt::Core& core) {
    core.bind<MobileLoadPaymentsDataCommand>(NotesPayment::REFRESH_PAYMENT_OFFERS);
    bindPurchases(core);
    bindProcessedPurchases(core);
}

}  // namespace kelo
