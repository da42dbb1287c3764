#include "features/store/Register.hpp"
#include "features/store/CoinStore.hpp"
#include "features/store/PurchaseComplete.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(PaymentOverlayView, (BaseSlotsOverlayView),
                      (size, closeButtonMiddle, bonusMiddle, flagTop, rowsPosition, columnPosition,
                       upgradePosition, plusPosition, plusCounterPosition, tipArrowPos, balanceArea,
                       feedbackHeaderStyle, feedbackBodyStyle, currencyStyle, extendsPlusFontStyle))
BOOST_DESCRIBE_STRUCT(PlusModeCounterContainerView, (),
                      (backgroundDimensions, timeRemainingFontStyle, plusFontStyle))
BOOST_DESCRIBE_STRUCT(CoinOfferItem, (),
                      (rowSize, coinX, quantityX, extraX, equalsX, percentageOffX, totalColumn, priceColumn,
                       baseQuantityStyle, totalQuantityStyle, nominalValueStyle, oldValueStyle, pointsStyle,
                       extraStyle, percentageOffStyle, tagStyle, buyButton, buyPlusButton))
BOOST_DESCRIBE_STRUCT(MultiplierColumn, (),
                      (multiplierFont, multiplierPlusFont, tierNameFont, tooltipFont, vipTierIconPosition,
                       helpPosition, tierNameArea, tooltipArea, footHeight, vipTierIconScale))
BOOST_DESCRIBE_STRUCT(NotEnoughCoinsMessage, (),
                      (bgTexture, stickerTexture, titleConfig, tfTitleFont, noThanksFont, checkButtonStyle,
                       checkButtonOffsetY))

BOOST_DESCRIBE_STRUCT(BasePaymentCompleteOverlayView, (BaseSlotsOverlayView),
                      (containerY, collectButtonBottom, collectButton, benefitsButton))
BOOST_DESCRIBE_STRUCT(RewardBox, (), (boxSize, pictureY, labelY, counterArea, counterFont, labelFont))
BOOST_DESCRIBE_STRUCT(CoinsRenderer, (RewardBox), ())
BOOST_DESCRIBE_STRUCT(SlotRenderer, (RewardBox), ())
BOOST_DESCRIBE_STRUCT(VipPointsRenderer, (RewardBox), ())
BOOST_DESCRIBE_STRUCT(VipPlusRenderer, (RewardBox), ())
BOOST_DESCRIBE_STRUCT(VipWelcomeRenderer, (RewardBox), ())
BOOST_DESCRIBE_STRUCT(BonusRenderer, (RewardBox), ())

void registerStore(rt::Core& core) {
    bindCoinStore(core);
    bindPurchaseComplete(core);
    addSkinnable<PaymentOverlayView>("com.kelo.mobile.slots.nox.view.payment::PaymentOverlayView");
    addSkinnable<PlusModeCounterContainerView>(
        "com.kelo.mobile.slots.nox.view.payment::PlusModeCounterContainerView");
    addSkinnable<CoinOfferItem>("com.kelo.mobile.slots.nox.view.payment::CoinOfferItem");
    addSkinnable<MultiplierColumn>("com.kelo.mobile.slots.nox.view.payment::MultiplierColumn");
    addSkinnable<NotEnoughCoinsMessage>("com.kelo.mobile.slots.nox.view.payment::NotEnoughCoinsMessage");
    addSkinnable<BasePaymentCompleteOverlayView>(
        "com.kelo.mobile.slots.nox.view.payment.complete::BasePaymentCompleteOverlayView");
    addSkinnable<RewardBox>("com.kelo.mobile.slots.nox.view.payment.complete::BaseItemRenderer");
    addSkinnable<CoinsRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::CoinsRenderer");
    addSkinnable<SlotRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::SlotRenderer");
    addSkinnable<VipPointsRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::VipPointsRenderer");
    addSkinnable<VipPlusRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::VipPlusRenderer");
    addSkinnable<VipWelcomeRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::VipWelcomeRenderer");
    addSkinnable<BonusRenderer>("com.kelo.mobile.slots.nox.view.payment.complete::BaseBonusItemRenderer");
}

}  // namespace kelo
