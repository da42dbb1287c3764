#include "shell/overlay/OverlayContainer.hpp"

#include "shell/screen/GameScreen.hpp"

namespace kelo {

using namespace rt;

OverlayContainerView::OverlayContainerView(const Rect& stage)
    : _stage(stage), _glass(add(make<BackgroundGlass>(stage))) {
    BaseSlotsOverlayView::stageDimensions = {stage.width, stage.height};
    showGlass(false);
}

void OverlayContainerView::addOverlay(BaseSlotsOverlayView& overlay) {
    overlay.placeWithin(_stage);
    add(overlay);
    ignoreTaps(AbstractGameScreen::DOUBLE_TAP);
}

void OverlayContainerView::ignoreTaps(Ms time) {
    auto shield = add(make<BackgroundGlass>(_stage, 0, 0));
    loop().after(shield.get(), time, [shield = shield.get()] { shield->close(); });
}

OverlayContainerMediator::OverlayContainerMediator(Ref<OverlayContainerView> view)
    : Mediator(NAME), _view(std::move(view)) {
    on(NotesOverlay::ADD_TO_DISPLAYLIST, &OverlayContainerMediator::add);
    on(NotesOverlay::SEQUENCE_STARTED, &OverlayContainerMediator::showGlass);
    on(NotesOverlay::SEQUENCE_COMPLETED, &OverlayContainerMediator::hideGlass);
}

// In a game, the second tap of a double tap on the last overlay's button could pay for a spin.
void OverlayContainerMediator::hideGlass() {
    constexpr Ms CLOSING = 350_ms;  // the overlay's animation, which has just ended
    _view->showGlass(false);
    if (isPlaying(core().proxy<ViewStateProxy>().gameState()))
        _view->ignoreTaps(AbstractGameScreen::DOUBLE_TAP - CLOSING);
}

void OverlayContainerMediator::onRegister() {
    const OverlayVO& active = core().proxy<OverlayProxy>().activeOverlay();
    if (!active) return;
    showGlass();
    add(active);
}

}  // namespace kelo
