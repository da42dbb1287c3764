#include "features/Register.hpp"
#include "features/store/CoinStore.hpp"
#include "features/store/PurchaseComplete.hpp"

namespace kelo {

void registerStore(rt::Core& core) {
    bindCoinStore(core);
    bindPurchaseComplete(core);
}

}  // namespace kelo
