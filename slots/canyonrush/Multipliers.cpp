#include "slots/canyonrush/Multipliers.hpp"

#include "slots/canyonrush/Sounds.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace canyonrush {

using namespace slots;

void MultiLayer::show(const std::vector<WildMultiplier>& wilds) {
    constexpr int REELS = 5, ROWS = 4;
    constexpr double ACROSS = 157, DOWN = 128, TOP = -22;
    const auto& skin = componentSkin<MultiLayerSkin>();
    for (const WildMultiplier& wild : wilds) {
        if (wild.reel < 0 || wild.reel >= REELS || wild.row < 0 || wild.row >= ROWS) continue;
        auto badge =
            add(getImage(wild.multiplier == 2 ? skin.TexturesMultiIcon2X : skin.TexturesMultiIcon3X));
        badge->setPosition({wild.reel * ACROSS, TOP + wild.row * DOWN});
        badge->setAlpha(0);
        auto appear = getTween(*badge, 1_s);
        appear->to(rt::Prop::alpha, 1);
        appear->sigDone.add(badge.get(), [badge = badge.get()] {
            auto fade = getTween(*badge, 500_ms);
            fade->to(rt::Prop::alpha, 0).delay(500_ms);
            fade->sigDone.add(badge, [badge] { badge->leave(); });
            fade->play();
        });
        appear->play();
    }
}

MutliLayerMediator::MutliLayerMediator(Ref<MultiLayer> view)
    : Mediator("MutliLayer"), _view(std::move(view)) {
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &MutliLayerMediator::showMultipliers);
    on(NotesComponent::SPIN_CLICKED, &MutliLayerMediator::hideMultipliers);
}

void MutliLayerMediator::showMultipliers() {
    auto spin = core().proxy<SlotDataProxy>().lastSpinResult().as<SpinResponse_canyonrush>();
    const bool isFree = core().proxy<SlotStatesProxy>().isFreeSpins();
    if (!isFree || !spin->isWinningSpin() || spin->wildMultipliers.empty()) return;
    _view->show(spin->wildMultipliers);
    send(NotesSound_canyonrush::BONUS_BELL);
}

}  // namespace canyonrush
