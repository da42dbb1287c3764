#include "shell/app/Register.hpp"
#include "shell/app/CommonControls.hpp"
#include "shell/app/Loading.hpp"
#include "shell/app/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(ReelStylePreloader, (), (reelSpacing))
BOOST_DESCRIBE_STRUCT(WaitingGlass, (), (messageStyle))
BOOST_DESCRIBE_STRUCT(ToggleSwitchComponent, (), (middFont, knobOffset))
BOOST_DESCRIBE_STRUCT(CommonButtons, (), (defaultLarge, defaultSmall, coinsLarge, coinsSmall, coinsTiny))
BOOST_DESCRIBE_STRUCT(CoinToBalanceSkin, (), (valueFont))

void registerApp(rt::Core& core) {
    bindStartupItems(core);
    addSkinnable<ReelStylePreloader>("com.kelo.mobile.slots.nox.view.loading::ReelStylePreloader");
    addSkinnable<WaitingGlass>("com.kelo.mobile.slots.nox.view.loading::WaitingGlass");
    addSkinnable<ToggleSwitchComponent>(
        "com.kelo.mobile.slots.nox.view.component.toggles::ToggleSwitchComponent");
    addSkinnable<CommonButtons>("com.kelo.mobile.slots.nox.view.button::CommonButtons");
    addSkinnable<CoinToBalanceSkin>("com.kelo.mobile.slots.nox.view.animation::CoinToBalanceAnimation");
}

}  // namespace kelo
