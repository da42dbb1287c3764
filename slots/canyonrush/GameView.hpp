#pragma once
#include "slots/canyonrush/Banner.hpp"
#include "slots/canyonrush/Dialogs.hpp"
#include "slots/canyonrush/Multipliers.hpp"
#include "slots/canyonrush/Stampede.hpp"
#include "slots/engine/controlbar/ControlBar.hpp"
#include "slots/engine/paytable/Paytable.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/wins/CoinShower.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace canyonrush {

struct SlotGameViewSkin_canyonrush : slots::SlotGameViewSkin {
    rt::Texture TextureBackgroundBonus, TextureReelBackground, TextureReelBackgroundBonus,
        TextureForegroundBonus, TextureSpinMeter, TextureBonusMeters;
    rt::Texture TextureAllPays;  // on both sides of the reels, only on the web

    SlotGameViewSkin_canyonrush() {
        name({{"TextureBackgroundBonus", &TextureBackgroundBonus},
              {"TextureReelBackground", &TextureReelBackground},
              {"TextureReelBackgroundBonus", &TextureReelBackgroundBonus},
              {"TextureForegroundBonus", &TextureForegroundBonus},
              {"TextureSpinMeter", &TextureSpinMeter},
              {"TextureBonusMeters", &TextureBonusMeters},
              {"TextureAllPays", &TextureAllPays}});
    }
};

// The main view: a canyon, by day and, in free spins, by night.
class SlotGameView_canyonrush : public slots::AbstractSlotComponent, public slots::ISlotGameView {
public:
    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    void showBonus() { showNight(true); }
    void hideBonus() { showNight(false); }
    void changLogo(TextWin::State word) { banner->showText(word); }
    void updateSpin(int count);
    void updateAcc(double amount);
    void showBullDashing(int variant, rt::Ms length);  // the reels shake for this time

    Ref<slots::SymbolsLayer> symbolsLayer;
    Ref<slots::WinningSymbolsLayer> winningSymbolsLayer;
    Ref<MultiLayer> multi;
    Ref<BonusGame_canyonrush> bonusGame;
    Ref<BullDashing> bullDashing;
    Ref<slots::ControlBar> controlBar;
    Ref<slots::AbstractPaytable> payTable;
    Ref<slots::CoinShower> coinShower;
    Ref<TextWin> banner;

private:
    struct Look {  // the pictures that differ by day and by night
        Ref<rt::Image> background, reelBackground, foreground;
    };
    struct Place {
        double scale = 1, right = 0, y = 0;  // `right`: how far from the middle
    };
    void place(rt::Node& node, const Place& place) const;
    void addMeters();
    void addAllPaysSigns();
    void showNight(bool isNight);
    void shake(bool isAside);

    Look _day, _night;
    Ref<rt::Text> _spins, _won;              // texts of the meters; null on phones
    std::vector<Ref<rt::Node>> _nightParts;  // only visible by night
    bool _isNight = false, _isAside = false;
    rt::Id _shaking = 0;
};

}  // namespace canyonrush
