#include "features/vip/Register.hpp"
#include "features/vip/PlusGrowl.hpp"
#include "features/vip/PlusOverlays.hpp"
#include "features/vip/PlusTriggers.hpp"
#include "features/vip/VipBenefits.hpp"
#include "features/vip/VipOverlay.hpp"
#include "features/vip/VipProxy.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(VipTab, (), (tierOffsetY, plusIconOffset))
BOOST_DESCRIBE_STRUCT(BaseVipOverlayView, (BaseSlotsOverlayView),
                      (closeButtonMiddle, actionBtnOffsetY, tabBarOffsetY, tabBarBtnLeftStyle,
                       tabBarBtnMiddleStyle, tabBarBtnRightStyle, chosenTabColour))
BOOST_DESCRIBE_STRUCT(BaseVipContentView, (),
                      (headerHeight, logoX, tierBox, pointsBox, balanceBox, topPanelLabelFont,
                       topPanelValueFont, buyCoinsButtonStyle, plusButtonStyle))
BOOST_DESCRIBE_STRUCT(VipOverviewContentView, (BaseVipContentView),
                      (cardY, barY, timelineY, timelineWidth, tierStyle, nextTierStyle, pointsStyle,
                       explanationStyle, stepStyle, ownStepStyle))
BOOST_DESCRIBE_STRUCT(VipWelcomeFirstTimeContentView, (BaseVipContentView),
                      (titleBox, cardBox, pointsRow, plate, explanationY, buttonY, titleStyle, tierNameStyle,
                       tierPointsStyle, tierExplanationStyle, btnKeepPlayingStyle))
BOOST_DESCRIBE_STRUCT(NewTierContentView, (BaseVipContentView),
                      (cardWidth, cardY, pointsY, buttonY, plate, pointsStyle, tierInfoStyle,
                       btnBenefitsStyle))
BOOST_DESCRIBE_STRUCT(VipDataMissingContentView, (BaseVipContentView), (infoBox, infoStyle))
BOOST_DESCRIBE_STRUCT(VipFaqContentView, (BaseVipContentView),
                      (faqBox, questionStyle, scrollTextStyle, promptStyle))
BOOST_DESCRIBE_STRUCT(VipBenefitsContentView, (BaseVipContentView), (gridY))
BOOST_DESCRIBE_STRUCT(PlusModeVipBenefitsContentView, (BaseVipContentView),
                      (gridBox, tooltipBackgroundSize, tooltipStyle))
BOOST_DESCRIBE_STRUCT(VipDataGrid, (),
                      (labelSize, cellSize, gap, headerHeight, firstHeaderStyle, firstBodyStyle,
                       otherHeaderStyle, ownHeaderStyle, otherBodyStyle, ownBodyStyle, nonExtraStyle))
BOOST_DESCRIBE_STRUCT(PlusModeVipDataGrid, (VipDataGrid), (plusLabelSize, plusStyle, ownPlusStyle))
BOOST_DESCRIBE_STRUCT(AbstractPlusOverlayView, (BaseSlotsOverlayView),
                      (getPlusMiddle, noThanksMiddle, tellMeMoreMiddle, getPlusScale, getPlusStyle,
                       noThanksStyle, tellMeMoreStyle))
BOOST_DESCRIBE_STRUCT(PlusModeInfoOverlayView, (AbstractPlusOverlayView),
                      (titleY, counterY, titleScale, counterScale, titleTextStyle, subtitleTextStyle))
BOOST_DESCRIBE_STRUCT(PlusModeHasEndedOverlayView, (PlusModeInfoOverlayView), ())
BOOST_DESCRIBE_STRUCT(PlusModeBoostBenefitsOverlayView, (PlusModeInfoOverlayView),
                      (panelBox, containerTitleStyle, valueLabelStyle, containerInitialValueLabelStyle,
                       containerNewValueLabelStyle))
BOOST_DESCRIBE_STRUCT(RunningOutOfPlusOverlayView, (AbstractPlusOverlayView),
                      (timerY, iconY, iconScale, plusFontStyle, timerFontStyle))
BOOST_DESCRIBE_STRUCT(PlusModeMultiplierOverlayView, (AbstractPlusOverlayView),
                      (panelY, numberY, numberScale))
BOOST_DESCRIBE_STRUCT(TellMeMoreOverlayView, (AbstractPlusOverlayView),
                      (listY, listItemYPadding, titleFontStyle, contentFontStyle))
BOOST_DESCRIBE_STRUCT(PlusModeGrowlView, (BaseSlotsGrowlView),
                      (growlY, arrowX, titleY, counterY, boxesY, coinsInfoWidth, othersInfoWidth,
                       timeLeft_5Mins_FontStyle, leftOfVipFontStyle, coinPurchaseTitleStyle,
                       coinPurchaseValueStyle, genericTitleStyle, genericValueStyle, getCoinsFontStyle))

void registerVip(rt::Core& core) {
    bindVip(core);
    bindVipOverlay(core);
    bindPlusOverlays(core);
    bindPlusGrowls(core);
    bindPlusTriggers(core);
    const std::string views = "com.kelo.mobile.slots.nox.view.vip::";
    addSkinnable<VipTab>(views + "VipTab");
    addSkinnable<BaseVipOverlayView>(views + "BaseVipOverlayView");
    addSkinnable<BaseVipContentView>(views + "BaseVipContentView");
    addSkinnable<VipOverviewContentView>(views + "VipOverviewContentView");
    addSkinnable<VipWelcomeFirstTimeContentView>(views + "VipWelcomeFirstTimeContentView");
    addSkinnable<NewTierContentView>(views + "NewTierContentView");
    addSkinnable<VipDataMissingContentView>(views + "VipDataMissingContentView");
    addSkinnable<VipFaqContentView>(views + "VipFaqContentView");
    addSkinnable<VipBenefitsContentView>(views + "VipBenefitsContentView");
    addSkinnable<PlusModeVipBenefitsContentView>(views + "PlusModeVipBenefitsContentView");
    addSkinnable<VipDataGrid>(views + "VipDataGrid");
    addSkinnable<PlusModeVipDataGrid>(views + "PlusModeVipDataGrid");
    const std::string plus = "com.kelo.mobile.slots.nox.view.plus::";
    addSkinnable<AbstractPlusOverlayView>(plus + "AbstractPlusOverlayView");
    addSkinnable<PlusModeInfoOverlayView>(plus + "PlusModeInfoOverlayView");
    addSkinnable<PlusModeHasEndedOverlayView>(plus + "PlusModeHasEndedOverlayView");
    addSkinnable<PlusModeBoostBenefitsOverlayView>(plus + "PlusModeBoostBenefitsOverlayView");
    addSkinnable<RunningOutOfPlusOverlayView>(plus + "RunningOutOfPlusOverlayView");
    addSkinnable<PlusModeMultiplierOverlayView>(plus + "PlusModeMultiplierOverlayView");
    addSkinnable<TellMeMoreOverlayView>(plus + "TellMeMoreOverlayView");
    addSkinnable<PlusModeGrowlView>("com.kelo.mobile.slots.nox.view.growl::PlusModeGrowlView");
}

}  // namespace kelo
