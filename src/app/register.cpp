#include "app/Register.hpp"
#include "app/CommonControls.hpp"
#include "app/Loading.hpp"
#include "app/StartupItems.hpp"
#include "skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(ReelStylePreloader, (), (reelSpacing))
BOOST_DESCRIBE_STRUCT(ToggleSwitchComponent, (), (middFont, knobOffset))
BOOST_DESCRIBE_STRUCT(CommonButtons, (), (defaultLarge, defaultSmall, coinsLarge, coinsSmall, coinsTiny))
BOOST_DESCRIBE_STRUCT(CoinToBalanceSkin, (), (valueFont))

void registerApp(rt::Core& core) {
    bindStartupItems(core);
    addSkinnable<ReelStylePreloader>("com.kelo.mobile.slots.nox.view.loading::ReelStylePreloader");
    addSkinnable<ToggleSwitchComponent>(
        "com.kelo.mobile.slots.nox.view.component.toggles::ToggleSwitchComponent");
    addSkinnable<CommonButtons>("com.kelo.mobile.slots.nox.view.button::CommonButtons");
    addSkinnable<CoinToBalanceSkin>("com.kelo.mobile.slots.nox.view.animation::CoinToBalanceAnimation");
}

}  // namespace kelo
