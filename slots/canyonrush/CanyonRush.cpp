#include "slots/canyonrush/Configuration.hpp"
#include "slots/canyonrush/ControlBar.hpp"
#include "slots/canyonrush/GameViewMediator.hpp"
#include "slots/canyonrush/Paytable.hpp"
#include "slots/canyonrush/Reels.hpp"
#include "slots/canyonrush/Sounds.hpp"
#include "slots/canyonrush/SpinForcer.hpp"
#include "slots/canyonrush/Wins.hpp"
#include "slots/engine/KeloSlotGame.hpp"

namespace canyonrush {

using namespace slots;

struct CoinShowerSkin_canyonrush : CoinShowerSkin {
    explicit CoinShowerSkin_canyonrush(const SlotContext& context) {
        saysBigWin = context.isPhone();  // elsewhere the banner does
    }
};

class slot_canyonrush final : public KeloSlotGame {
    std::string version() const override { return "69"; }
    void describe(SlotContext& context) const override { canyonrush::describe(context); }
    std::unique_ptr<const ResponseReader> makeReader() const override {
        return std::make_unique<ResponseReader_canyonrush>();
    }

    void registerSlotComponents(ViewComponentFactory& parts, const SlotContext& context) const override {
        parts.registerComponent<ISlotGameView, SlotGameView_canyonrush, SlotGameViewSkin_canyonrush>();
        parts.registerComponent<SymbolsLayer, SymbolsLayer, SymbolsLayerSkin_canyonrush>();
        parts.registerComponent<WinningSymbolsLayer, WinningSymbolsLayer_canyonrush,
                                WinningSymbolsLayerSkin_canyonrush>();
        parts.registerComponent<MultiLayer, MultiLayer, MultiLayerSkin>();
        parts.registerComponent<BonusGame_canyonrush, BonusGame_canyonrush, BonusWinFrameSkin>();
        parts.registerComponent<BullDashing, BullDashing, BullDashingSkin>();
        parts.registerComponent<TextWin, TextWin, TextWinSkin>();
        parts.registerComponent<CoinShower, CoinShower, CoinShowerSkin_canyonrush>();
        registerControlBar(parts);
        if (context.layout == SlotConfigConstants::WEB)
            parts.registerComponent<AbstractPaytable, WebPaytable_canyonrush, PaytableSkin_canyonrush>();
        else
            parts.registerComponent<AbstractPaytable, MobilePaytable_canyonrush, PaytableSkin_canyonrush>();
        parts.registerComponent<SpinForcerPresetsPanel, SpinForcerPresetsPanel,
                                SpinForcerPresetsPanelSkin_canyonrush>();
    }

    Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>& view) const override {
        return rt::make<SlotGameViewMediator_canyonrush>(view.as<SlotGameView_canyonrush>());
    }
    Ref<SlotSoundPlayerMediator> makeSoundMediator(const Ref<SlotSoundPlayer>& player) const override {
        return rt::make<SlotSoundPlayerMediator_canyonrush>(player);
    }
};

}  // namespace canyonrush

SLOT_MODULE(canyonrush::slot_canyonrush)
