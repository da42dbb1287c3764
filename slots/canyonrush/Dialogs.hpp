#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/wins/CoinShower.hpp"

namespace canyonrush {

using rt::Ref;

struct BonusWinFrameSkin : slots::AbstractSlotComponentSkin {
    rt::Texture TextureBonusWinGreen;
    rt::TextStyle heading = slots::goldenLetters(42, "FuturaLT");
    rt::TextStyle words{.family = "FuturaLT", .size = 44, .colour = 0xFFF4DC, .outline = 0x2E0A10};
    rt::TextStyle number = slots::goldenLetters(114, "DryGoods"), sum = slots::goldenLetters(130, "DryGoods");

    BonusWinFrameSkin() { name({{"TextureBonusWinGreen", &TextureBonusWinGreen}}); }
};

// The dialog that tells the player about a round of free spins. It grows over the reels, shrinks again by itself, and
// ignores touches.
class BonusGame_canyonrush : public slots::AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IBonusWinFrame";
    enum class Kind { intro, retrigger, summary };

    BonusGame_canyonrush(slots::ViewComponentFactory& parts, Ref<slots::AbstractSlotComponentSkin> skin);
    void init() override;

    void show(Kind kind, double value);
    rt::Signal<Kind> sigHidden;

private:
    void shrink();
    void fade(double alpha, rt::Ms delay);

    Ref<rt::Text> _heading, _words, _number, _sum;
    Kind _kind = Kind::intro;
};

class BonusGameMediator_canyonrush final : public rt::Mediator {
public:
    BonusGameMediator_canyonrush(Ref<BonusGame_canyonrush> view, Ref<slots::CoinShower> coins);

private:
    using Kind = BonusGame_canyonrush::Kind;
    void onRegister() override;
    void changeMode(slots::SlotGameMode mode);
    void addFreeSpins(int scatters);
    void show(Kind kind, double value);
    void announceEnd(Kind kind);

    slots::SlotDataProxy& data() const { return core().proxy<slots::SlotDataProxy>(); }
    const Ref<BonusGame_canyonrush> _view;
    const Ref<slots::CoinShower> _coins;
    Ref<rt::Object> _newsHold;  // the lobby's news wait while a dialog is shown
    bool _isIntroShowing = false;
};

}  // namespace canyonrush
