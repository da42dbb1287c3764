#include "features/bonus/Register.hpp"
#include "features/bonus/BonusCountdownComponent.hpp"
#include "features/bonus/CollectBonus.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BonusCountdownComponent, (),
                      (width, coinsX, textX, dividerX, labelFont, timeFont, amountFont, readyLabelFont,
                       readyAmountFont, collectButtonStyle))

void registerBonus(rt::Core& core) {
    bindCollectBonus(core);
    addSkinnable<BonusCountdownComponent>("com.kelo.mobile.slots.nox.view.bonus::BonusCountdownComponent");
}

}  // namespace kelo
