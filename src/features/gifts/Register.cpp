#include "features/Register.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/gifts/GiftsOverlay.hpp"
#include "features/gifts/ReceivedGifts.hpp"
#include "features/gifts/SentGifts.hpp"

namespace kelo {

void registerGifts(rt::Core& core) {
    core.add(rt::make<GiftStatusMediator>());
    bindReceivedGifts(core);
    bindGiftsOverlay(core);
    bindSentGifts(core);
}

}  // namespace kelo
