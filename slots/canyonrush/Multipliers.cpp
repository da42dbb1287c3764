#include "slots/canyonrush/Multipliers.hpp"

#include "slots/canyonrush/Sounds.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace canyonrush {

using namespace slots;

void MultiLayer::show(const std::vector<WildMultiplier>& wilds) {
    const auto& skin = componentSkin<MultiLayerSkin>();
    for (const WildMultiplier& wild : wilds) {
        if (std::size_t(wild.reel) >= _grid.size()) continue;
        const auto& reel = _grid[std::size_t(wild.reel)];
        if (std::size_t(wild.row) >= reel.size()) continue;
        auto badge =
            add(getImage(wild.multiplier == 2 ? skin.TexturesMultiIcon2X : skin.TexturesMultiIcon3X));
        const rt::Point middle = reel[std::size_t(wild.row)]->middle();
        badge->setPosition({middle.x - badge->width() / 2, middle.y - badge->height() / 2});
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
