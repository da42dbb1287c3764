#include "features/gifts/Register.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/gifts/GiftsOverlay.hpp"
#include "features/gifts/ReceivedGifts.hpp"
#include "features/gifts/SentGifts.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(CoinGiftAcceptOverlayView, (BaseSlotsOverlayView),
                      (messageStyle, numberStyle, thanksStyle, messageY, cellsY, thanksY, coinsY))
BOOST_DESCRIBE_STRUCT(CoinGiftItemRenderer, (), (nameFont))

void registerGifts(rt::Core& core) {
    core.add(rt::make<GiftStatusMediator>());
    bindReceivedGifts(core);
    bindGiftsOverlay(core);
    bindSentGifts(core);
    const std::string views = "com.kelo.mobile.slots.nox.view.gifts::";
    addSkinnable<CoinGiftAcceptOverlayView>(views + "CoinGiftAcceptOverlayView");
    addSkinnable<CoinGiftItemRenderer>(views + "CoinGiftItemRenderer");
}

}  // namespace kelo
